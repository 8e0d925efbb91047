using Tovan.Engine;

namespace SceneToolkit;

/// <summary>Tells the scene contexts placed under it which scenes come and go.</summary>
public class SceneSystem : Component, IOnInit, ISystem
{
    /// <summary>The list is the system's own, what is in it is not.</summary>
    [Transient]
    public List<ISceneContext?> sceneContexts { get; set; } = [];

    public virtual void OnInit()
    {
        Scenes.SceneLoaded += OnSceneLoaded;
        Scenes.SceneUnloaded += OnSceneUnloaded;
        sceneContexts = [.. SceneObject.GetComponentsInChildren<ISceneContext>()];
        foreach (ISceneContext? context in sceneContexts)
        {
            context!.OnInit();
        }
    }

    public virtual void Dispose()
    {
        Scenes.SceneLoaded -= OnSceneLoaded;
        Scenes.SceneUnloaded -= OnSceneUnloaded;
        foreach (ISceneContext? context in sceneContexts)
        {
            if (Exists(context))
            {
                context!.Dispose();
            }
        }

        GC.SuppressFinalize(this);
    }

    public void OnSceneLoaded(Scene scene, SceneLoadMode mode) => Tell(context => context.OnSceneLoaded(scene, mode));

    public void OnSceneUnloaded(Scene scene) => Tell(context => context.OnSceneUnloaded(scene));

    private static bool Exists(ISceneContext? context) => context is not null and not EngineObject { IsDestroyed: true };

    private void Tell(Action<ISceneContext> tell)
    {
        foreach (ISceneContext? context in sceneContexts)
        {
            if (Exists(context))
            {
                tell(context!);
            }
            else
            {
                Log.Error("SceneContext is null 警告性质不影响游戏运行");
            }
        }
    }
}
