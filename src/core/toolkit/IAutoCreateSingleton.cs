namespace SceneToolkit;

/// <summary>Marks a singleton that is made on first use when no scene holds one.</summary>
public interface IAutoCreateSingleton;
