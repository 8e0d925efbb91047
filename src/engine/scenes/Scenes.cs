namespace Tovan.Engine;

/// <summary>The loaded scenes, which of them is active, and the way from one to the next.</summary>
public static class Scenes
{
    private static readonly List<Scene> s_loaded = [];

    static Scenes() => Reset();

    /// <summary>Scene, and how it came.</summary>
    public static event Action<Scene, SceneLoadMode>? SceneLoaded;

    public static event Action<Scene>? SceneUnloaded;

    /// <summary>The old active scene and the new one.</summary>
    public static event Action<Scene, Scene>? ActiveSceneChanged;

    /// <summary>New root objects go here, and its lighting holds.</summary>
    public static Scene Active { get; private set; } = null!;

    /// <summary>What lives on while scenes come and go.</summary>
    public static Scene Survivors { get; private set; } = null!;

    /// <summary>All loaded scenes, the survivors' last.</summary>
    public static IReadOnlyList<Scene> Loaded => s_loaded;

    /// <summary>By short name or full location.</summary>
    public static Scene? Find(string nameOrPath) => s_loaded.Find(s => s.Name == nameOrPath || s.Path == nameOrPath);

    public static void SetActive(Scene scene)
    {
        if (ReferenceEquals(scene, Active) || !scene.IsLoaded)
        {
            return;
        }

        Scene old = Active;
        Active = scene;
        Guard.Tell(ActiveSceneChanged, listener => listener(old, scene));
    }

    /// <summary>An empty scene made by code.</summary>
    public static Scene Create(string name)
    {
        Scene scene = new(name) { IsLoaded = true };
        s_loaded.Insert(s_loaded.Count - 1, scene);
        return scene;
    }

    /// <summary>Starts loading; the scene stands there in a later frame.</summary>
    public static SceneLoad Load(string location, SceneLoadMode mode = SceneLoadMode.Single, bool allowActivation = true)
    {
        SceneLoad load = new(location) { AllowActivation = allowActivation };
        Run(load, mode).Forget();
        return load;
    }

    /// <summary>Destroys a scene with all that is in it.</summary>
    public static void Unload(Scene scene)
    {
        if (!scene.IsLoaded || ReferenceEquals(scene, Survivors))
        {
            return;
        }

        scene.IsLoaded = false;
        foreach (SceneObject root in scene.Roots.ToArray())
        {
            EngineObject.DestroyNow(root);
        }

        s_loaded.Remove(scene);
        if (ReferenceEquals(Active, scene) && s_loaded.Count > 1)
        {
            SetActive(s_loaded[0]);
        }

        Guard.Tell(SceneUnloaded, listener => listener(scene));
    }

    internal static void Reset()
    {
        // Ends may create something again, such as a manager they report to. One that always does so is left after a few rounds.
        for (int round = 0; round < 5; round++)
        {
            foreach (SceneObject root in s_loaded.SelectMany(static scene => scene.Roots).ToArray())
            {
                EngineObject.DestroyNow(root);
            }
        }

        s_loaded.Clear();
        Survivors = new Scene("Survivors") { IsLoaded = true };
        Active = new Scene("Empty") { IsLoaded = true };
        s_loaded.Add(Active);
        s_loaded.Add(Survivors);
        SceneLoaded = null;
        SceneUnloaded = null;
        ActiveSceneChanged = null;
    }

    private static async GameTask Run(SceneLoad load, SceneLoadMode mode)
    {
        await GameTask.NextFrame();
        load.Progress = 0.1f;
        Action<Scene>? fill = null;

        // Whatever is wrong with the file, the load must end: a loading screen waits for it.
        Guard.Run(() => fill = SceneSources.Find(load.Location));
        load.Progress = 0.9f;
        while (!load.AllowActivation)
        {
            await GameTask.NextFrame();
        }

        if (fill is null)
        {
            Log.Error($"There is no scene at '{load.Location}'.");
            load.Progress = 1;
            load.Finish();
            return;
        }

        Scene scene = new(load.Location) { IsLoaded = true };
        Scene[] replaced = mode == SceneLoadMode.Single ? [.. s_loaded.Where(static s => !ReferenceEquals(s, Survivors))] : [];
        s_loaded.Insert(s_loaded.Count - 1, scene);
        Scene old = Active;
        if (mode == SceneLoadMode.Single)
        {
            Clock.MarkSceneLoad();
            foreach (Scene gone in replaced)
            {
                foreach (SceneObject root in gone.Roots.ToArray())
                {
                    EngineObject.DestroyNow(root);
                }
            }
        }

        // New roots go to the scene being filled, which an additive load gives back afterwards.
        Active = scene;
        Guard.Run(() => fill(scene));
        if (mode == SceneLoadMode.Additive)
        {
            Active = old;
        }

        foreach (Scene gone in replaced)
        {
            Unload(gone);
        }

        load.Scene = scene;
        load.Progress = 1;
        if (mode == SceneLoadMode.Single)
        {
            Guard.Tell(ActiveSceneChanged, listener => listener(old, scene));
        }

        Guard.Tell(SceneLoaded, listener => listener(scene, mode));

        load.Finish();
    }
}
