namespace SceneToolkit;

/// <summary>The registry of systems by type.</summary>
public interface ISystemLocator : IDisposable
{
    void Register<T>() where T : ISystem, new();

    void UnRegister<T>() where T : ISystem;

    T? Get<T>() where T : ISystem;
}
