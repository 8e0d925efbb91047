using Tovan.Engine;

namespace Tovan.Vantorra.Car;

/// <summary>A component of which a scene holds one; the first to be created stays.</summary>
public abstract class Singleton<T> : Component where T : Singleton<T>
{
    public bool dontDestroyOnLoad;

    private static T? _Instance;

    /// <summary>Null before the first one is created and once it was destroyed.</summary>
    public static T? Instance => _Instance ? _Instance : null;

    protected sealed override void OnCreated()
    {
        if (_Instance)
        {
            Destroy(this);
            return;
        }

        _Instance = (T)this;
        if (dontDestroyOnLoad)
        {
            KeepAcrossScenes(this);
        }

        AwakeSingleton();
    }

    /// <summary>The start-up work of the one that stays.</summary>
    protected virtual void AwakeSingleton()
    {
    }
}
