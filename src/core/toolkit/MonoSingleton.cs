using Tovan.Engine;

namespace SceneToolkit;

/// <summary>A component of which one instance serves the whole game. Content places it, or the first use makes it where <see cref="IAutoCreateSingleton"/> says so.</summary>
public abstract class MonoSingleton<T> : Component where T : MonoSingleton<T>
{
    private static T? _singleton;

    /// <summary>The instance, found or made on demand.</summary>
    public static T Singleton
    {
        get
        {
            if (typeof(T).IsAssignableTo(typeof(IOnlyPlayingModelSingleton)) && !App.IsPlaying)
            {
                return null!;
            }

            if (_singleton)
            {
                return _singleton;
            }

            if ((SceneObject.FindComponent<T>() ?? Make()) is var found && !_singleton)
            {
                // It stands in a scene whose creation has not come to it yet.
                _singleton = found;
                found.OnSingletonInit();
            }

            return _singleton!;
        }
    }

    /// <summary>The instance or null; neither searches nor makes one.</summary>
    public static T? SingletonNullable => _singleton ? _singleton : null;

    /// <summary>True: it survives scene changes.</summary>
    protected virtual bool DontDestroyOnLoad() => false;

    protected virtual void OnInit()
    {
    }

    protected virtual void OnDispose()
    {
    }

    protected virtual void OnSingletonApplicationQuit()
    {
    }

    protected override void OnCreated()
    {
        if (!_singleton)
        {
            _singleton = (T)this;
            OnSingletonInit();
        }
        else if (!ReferenceEquals(_singleton, this))
        {
            Destroy(SceneObject);
        }
    }

    protected override void OnDestroyed()
    {
        if (ReferenceEquals(_singleton, this))
        {
            OnDispose();
            _singleton = null;
        }
    }

    protected override void OnAppQuit()
    {
        if (ReferenceEquals(_singleton, this))
        {
            OnSingletonApplicationQuit();
            OnDispose();
            _singleton = null;
        }
    }

    private static T Make()
    {
        string name = typeof(T).Name;
        return typeof(T).IsAssignableTo(typeof(IAutoCreateSingleton))
            ? new SceneObject(name).AddComponent<T>()
            : throw new NullReferenceException($"Singleton<{name}>.Singleton -> {name} is null");
    }

    private void OnSingletonInit()
    {
        Transform.SetParent(null);
        if (DontDestroyOnLoad())
        {
            KeepAcrossScenes(SceneObject);
        }

        OnInit();
    }
}
