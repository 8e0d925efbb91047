using Tovan.Engine;

namespace QaviFramework;

/// <summary>A plain service that is also a manager: one start that may take its time, and a switch that it sets itself.</summary>
public abstract class MgrSingleton<T> : Singleton<T>, IManagerAsyncInit
    where T : MgrSingleton<T>, new()
{
    private bool m_Enabled;
    private bool m_InitedSucceed;

    public virtual bool Enabled => m_Enabled;

    public virtual bool InitedSucceed => m_InitedSucceed;

    public void SetEnabled(bool value) => m_Enabled = value;

    /// <summary>Runs <see cref="MgrAsyncInit"/> until it has succeeded once.</summary>
    public virtual async GameTask<bool> ManagerAsyncInit()
    {
        if (m_InitedSucceed)
        {
            Log.Error(typeof(T).Name + "已成功初始化过 请勿重复初始化");
            return true;
        }

        if (await MgrAsyncInit())
        {
            m_InitedSucceed = true;
            return true;
        }

        Log.Error(typeof(T).Name + " 初始化失败");
        return false;
    }

    protected virtual GameTask<bool> MgrAsyncInit() => GameTask.FromResult(true);

    protected override void OnInitSingleton()
    {
    }
}
