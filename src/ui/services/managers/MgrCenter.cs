using Tovan.Engine;

namespace QaviFramework;

/// <summary>Starts the managers once, one registration at a time, and then calls them each frame.</summary>
public sealed partial class MgrCenter : MonoSingleton<MgrCenter>
{
    private readonly Queue<IManager> m_FailInited = new();
    private MgrCore? g_MgrCore = new();

    /// <summary>False when the manager could not start; it then waits in the queue of failures.</summary>
    public async GameTask<bool> Register(IManager manager)
    {
        bool isStarted = g_MgrCore is not null && await g_MgrCore.Add(manager);
        if (!isStarted)
        {
            m_FailInited.Enqueue(manager);
        }

        return isStarted;
    }

    /// <summary>Takes the oldest failure out; none when there is no more.</summary>
    public IManager? GetFailInitedMgr() => m_FailInited.TryDequeue(out IManager? manager) ? manager : null;

    public int GetFailInitedCount() => m_FailInited.Count;

    /// <summary>Takes all failures out, the oldest first.</summary>
    public List<IManager> GetFailInitedMgrList()
    {
        List<IManager> all = [.. m_FailInited];
        m_FailInited.Clear();
        return all;
    }

    protected override void OnFrame() => g_MgrCore?.Update();

    protected override void OnLateFrame() => g_MgrCore?.LateUpdate();

    protected override void OnPhysicsStep() => g_MgrCore?.FixedUpdate();

    protected override void OnDispose()
    {
        g_MgrCore?.Dispose();
        g_MgrCore = null;
    }
}
