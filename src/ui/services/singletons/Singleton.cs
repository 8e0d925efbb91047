namespace QaviFramework;

/// <summary>A plain service, made at the first access and again after it was disposed.</summary>
public abstract class Singleton<T> : ISingleton
    where T : Singleton<T>, new()
{
    private static T? g_Inst;
    private bool m_Disposed;

    public static bool Exist => g_Inst is not null;

    public static T Inst
    {
        get
        {
            if (g_Inst is null)
            {
                SingletonMgr.ThrowWhenDisposing(typeof(T));
                g_Inst = new T();
                g_Inst.OnInitSingleton();
                SingletonMgr.Add(g_Inst);
            }

            g_Inst.OnUseSingleton();
            return g_Inst;
        }
    }

    public virtual bool Disposed => m_Disposed;

    /// <summary>True when there is none, or when this call disposed it.</summary>
    public static bool DisposeInst() => g_Inst is null || g_Inst.Dispose();

    public virtual bool Dispose()
    {
        if (m_Disposed)
        {
            return false;
        }

        SingletonMgr.Remove(g_Inst);
        g_Inst = null;
        m_Disposed = true;
        OnDispose();
        return true;
    }

    protected virtual void OnDispose()
    {
    }

    protected virtual void OnInitSingleton()
    {
    }

    /// <summary>Runs at every access.</summary>
    protected virtual void OnUseSingleton()
    {
    }
}
