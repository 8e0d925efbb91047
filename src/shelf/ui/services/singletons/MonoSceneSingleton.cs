using Tovan.Engine;

namespace QaviFramework;

/// <summary>A component service that content places in a scene; code never makes it.</summary>
public abstract class MonoSceneSingleton<T> : DisposerMonoSingleton
    where T : MonoSceneSingleton<T>
{
    private static T? g_Inst;

    public static bool Exist => g_Inst && !g_Inst.Disposed;

    /// <summary>None, with an error in the log, while no scene holds one.</summary>
    public static T? Inst
    {
        get
        {
            if (!Exist)
            {
                Log.Error(IsPlaying() ? "g_inst == null 这个是MonoSceneSingleton 需要自己创建对象的单例 不会自动创建" : "非运行时 禁止调用");
                return null;
            }

            g_Inst!.OnUseSingleton();
            return g_Inst;
        }
    }

    public static string GetCreateName() => "[Singleton]" + typeof(T).Name;

    /// <summary>True when there is none, or when this call disposed it.</summary>
    public static bool DisposeInst() => !Exist || g_Inst!.Dispose();

    protected override void OnCreated()
    {
        SingletonMgr.ThrowWhenDisposing(typeof(T));
        if (Exist)
        {
            Log.Error(typeof(T).Name + "是单例组件，不能在场景中存在多个");
            Destroy(SceneObject);
            return;
        }

        g_Inst = (T)this;
        SceneObject.Name = GetCreateName();
        if (GetDontDestroyOnLoad())
        {
            KeepAcrossScenes(SceneObject);
        }

        SingletonMgr.Add(this);
        OnInitSingleton();
    }

    protected override void OnDestroyed()
    {
        // A refused second one goes without a word, and leaves the first in place.
        if (ReferenceEquals(g_Inst, this))
        {
            base.OnDestroyed();
            SingletonMgr.Remove(this);
            g_Inst = null;
        }
    }
}
