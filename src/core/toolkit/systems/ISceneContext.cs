using Tovan.Engine;

namespace SceneToolkit;

/// <summary>Something that wants to know which scenes come and go.</summary>
public interface ISceneContext : IDisposable, IOnInit
{
    void OnSceneLoaded(Scene cur, SceneLoadMode loadSceneMode);

    void OnSceneUnloaded(Scene cur);
}
