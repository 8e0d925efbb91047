namespace SceneToolkit;

/// <summary>A long-lived service of the scene toolkit; it is disposed when it leaves the registry.</summary>
public interface ISystem : IDisposable;
