using Tovan.Engine;

namespace QaviFramework;

/// <summary>A component service, made at the first access on an object of its own that outlives scenes.</summary>
public abstract class MonoSingleton<T> : DisposerMonoSingleton
    where T : MonoSingleton<T>
{
    private static T? g_Inst;

    /// <summary>One that was disposed in this frame no longer counts.</summary>
    public static bool Exist => g_Inst && !g_Inst.Disposed;

    /// <summary>None only when the application is no longer playing.</summary>
    public static T Inst
    {
        get
        {
            if (!Exist)
            {
                if (!IsPlaying())
                {
                    Log.Error("非运行时 禁止调用");
                    return null!;
                }

                SingletonMgr.ThrowWhenDisposing(typeof(T));
                Make();
            }

            g_Inst!.OnUseSingleton();
            return g_Inst;
        }
    }

    public static string GetCreateName() => "[Singleton]" + typeof(T).Name;

    /// <summary>True when there is none, or when this call disposed it.</summary>
    public static bool DisposeInst() => !Exist || g_Inst!.Dispose();

    public override bool GetHideAndDontSave() => true;

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        SingletonMgr.Remove(this);
        if (ReferenceEquals(g_Inst, this))
        {
            g_Inst = null;
        }
    }

    private static void Make()
    {
        SceneObject holder = new(GetCreateName());
        g_Inst = holder.AddComponent<T>();
        if (g_Inst.GetDontDestroyOnLoad())
        {
            KeepAcrossScenes(holder);
        }

        SingletonMgr.Add(g_Inst);
        g_Inst.OnInitSingleton();
    }
}
