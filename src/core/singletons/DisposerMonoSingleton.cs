using Tovan.Engine;

namespace Tovan.Core.Single;

/// <summary>What all component singletons share: disposal by its own call, hooks, and one initialisation that may take its time.</summary>
public abstract class DisposerMonoSingleton : Component
{
    private bool m_Disposed;
    private bool m_InitedSucceed;

    public bool Disposed => m_Disposed;

    public bool InitedSucceed => m_InitedSucceed;

    public static bool IsPlaying() => App.IsPlaying;

    public static void SafeDestroySelf(EngineObject? obj) => Destroy(obj);

    /// <summary>True for the call that disposed it.</summary>
    public virtual bool Dispose()
    {
        if (m_Disposed)
        {
            return false;
        }

        m_Disposed = true;
        SafeDestroySelf(SceneObject);
        return true;
    }

    /// <summary>True: it survives scene loads.</summary>
    public virtual bool GetDontDestroyOnLoad() => true;

    /// <summary>True: it belongs to no scene and no saved content.</summary>
    public virtual bool GetHideAndDontSave() => false;

    /// <summary>Runs <see cref="MgrAsyncInit"/> until it has succeeded once.</summary>
    public async GameTask<bool> ManagerAsyncInit()
    {
        if (m_InitedSucceed)
        {
            Log.Error(Name + "已成功初始化过 请勿重复初始化");
            return true;
        }

        if (await MgrAsyncInit())
        {
            m_InitedSucceed = true;
            return true;
        }

        Log.Error(Name + " 初始化失败");
        return false;
    }

    protected virtual void OnDispose()
    {
    }

    protected virtual void OnInitSingleton()
    {
    }

    protected virtual void OnUseSingleton()
    {
    }

    protected virtual GameTask<bool> MgrAsyncInit() => GameTask.FromResult(true);

    protected override void OnDestroyed()
    {
        if (!m_Disposed && GetDontDestroyOnLoad() && IsPlaying())
        {
            Log.Error(Name + " 请调用 Dispose/DisposeInst 来移除Mono单例 而非直接删除GameObject对象");
        }
    }

    internal void SetUp()
    {
        if (GetDontDestroyOnLoad() || GetHideAndDontSave())
        {
            KeepAcrossScenes(SceneObject);
        }

        OnInitSingleton();
    }

    internal void Use() => OnUseSingleton();
}
