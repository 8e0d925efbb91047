using Tovan.Engine;
using Tovan.Engine.Maths;
using Tovan.Engine.Picture;

namespace SceneToolkit;

/// <summary>The toolkit's root object: it holds the systems, ticks them, and has an event system of its own.</summary>
public sealed class Global : MonoSingleton<Global>
{
    /// <summary>Each direct child may carry one system, which is registered at the start.</summary>
    public SceneObject? prepareSysRoot;

    private static TypeEventSystem? _event;
    private SystemLocator? _locator;
    private CameraSystem? _cameraSys;

    public static CameraSystem? CameraSys => Singleton._cameraSys;

    /// <summary>What the game is seen through, also while a page that covers the scene has switched it off. On the stage, where things stand alone, its only camera.</summary>
    public static Camera? MainCamera => SingletonNullable && CameraSys is { } cameras && cameras && cameras.mainCamera ? cameras.mainCamera : Camera.Main;

    public static TypeEventSystem Event => _event ??= new TypeEventSystem();

    private static SystemLocator Locator => Singleton._locator!;

    public static void AddSystem<T>(T system) where T : ISystem => Locator.Register<T>(system);

    public static void AddSystem<T>() where T : ISystem, new() => Locator.Register<T>();

    public static T? GetSystem<T>() where T : ISystem => Locator.Get<T>();

    public static void RemoveSystem<T>() where T : ISystem => Locator.UnRegister<T>();

    public static void EditorLog(string msg) => Log.Info(msg);

    public static void EditorLog(string msg, Colour color) => Log.Info($"<color=#{color.ToString()[1..7]}>{msg}</color>");

    public static void EditorWarning(string s) => Log.Warning(s);

    public static void EditorError(string msg) => Log.Error(msg);

    protected override bool DontDestroyOnLoad() => true;

    protected override void OnInit()
    {
        _event = new TypeEventSystem();
        SceneObject.Name = nameof(Global);
        _locator = new SystemLocator();
        _cameraSys = SceneObject.GetComponentInChildren<CameraSystem>();
        if (_cameraSys)
        {
            _locator.Register<CameraSystem>(_cameraSys);
        }

        _locator.Register<ScreenSystem>();
        for (int i = 0; prepareSysRoot && i < prepareSysRoot.Transform.ChildCount; i++)
        {
            if (prepareSysRoot.Transform.GetChild(i).GetComponent<ISystem>() is { } system)
            {
                _locator.Register(system);
            }
        }

        Log.Info("Global OnInit");
    }

    protected override void OnFrame() => _locator?.Update(Clock.DeltaTime);

    protected override void OnDispose()
    {
        _locator?.Dispose();
        _locator = null;
        _cameraSys = null;
        _event = null;
    }
}
