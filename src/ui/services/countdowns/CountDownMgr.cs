using Tovan.Engine;

namespace QaviFramework;

/// <summary>Counts real seconds for screens: calls back at each interval, and once at the end. Pauses of game time do not hold it up.</summary>
public sealed partial class CountDownMgr : MgrSingleton<CountDownMgr>
{
    private const int m_MaxCount = 1000;

    /// <summary>Milliseconds between two passes.</summary>
    private const int m_UpdataAsyncDelay = 33;

    private readonly Dictionary<int, CountDownData> m_AllCountDown = [];
    private readonly Dictionary<int, CountDownData> m_ToAddCountDown = [];
    private readonly Dictionary<TimerCallback, int> m_CallbackGuidDic = [];
    private readonly List<int> m_RemoveGuid = [];

    private int m_AtCount => m_AllCountDown.Count;

    public static double GetTime() => Clock.RealTime;

    public static int GetGuid() => IDHelper.GetGuid();

    /// <summary>Whether there is room for one more.</summary>
    public bool TryAdd() => m_AtCount < m_MaxCount;

    /// <param name="guid">Gets the number of the new count-down, 0 when it was refused.</param>
    /// <param name="totalTime">Seconds; 0 never ends.</param>
    /// <param name="interval">Seconds between two calls.</param>
    /// <param name="timerCallback">May be none.</param>
    /// <param name="startCallback">Call it now as well.</param>
    public bool Add(ref int guid, double totalTime, double interval, TimerCallback? timerCallback, bool startCallback = false) =>
        Add(ref guid, totalTime, interval, timerCallback, forever: false, startCallback);

    /// <param name="forever">Begin again at the end.</param>
    public bool Add(ref int guid, double totalTime, double interval, TimerCallback? timerCallback, bool forever, bool startCallback)
    {
        guid = 0;
        if (!TryAdd())
        {
            Log.Error("已经达到可同时倒计时上限 请确认");
            return false;
        }

        CountDownData data = RefPool.Get<CountDownData>();
        data.Reset(totalTime, interval, timerCallback, forever);
        data.Guid = guid = GetGuid();
        m_ToAddCountDown[guid] = data;
        if (startCallback)
        {
            Call(data, totalTime, 0);
        }

        return true;
    }

    /// <summary>One call at the end.</summary>
    public bool Add(ref int guid, double totalTime, TimerCallback? timerCallback, bool startCallback = false) =>
        Add(ref guid, totalTime, totalTime, timerCallback, startCallback);

    public bool Add(double totalTime, double interval, TimerCallback? timerCallback, bool startCallback = false)
    {
        int guid = 0;
        return Add(ref guid, totalTime, interval, timerCallback, startCallback);
    }

    /// <summary>One call at the end.</summary>
    public bool Add(double totalTime, TimerCallback? timerCallback, bool startCallback = false) => Add(totalTime, totalTime, timerCallback, startCallback);

    /// <summary>The callback is the key: it can run one such count-down at a time.</summary>
    public bool Add(TimerCallback? timerCallback, double totalTime, double interval, bool startCallback = false) =>
        Add(timerCallback, totalTime, interval, forever: false, startCallback);

    public bool Add(TimerCallback? timerCallback, double totalTime, bool startCallback = false) => Add(timerCallback, totalTime, totalTime, startCallback);

    public bool Add(TimerCallback? timerCallback, double totalTime, double interval, bool forever, bool startCallback)
    {
        if (timerCallback is null)
        {
            Logger.Log("<color=red> 必须有callback </color>");
            return false;
        }

        if (m_CallbackGuidDic.ContainsKey(timerCallback))
        {
            Log.Error("当前回调已存在 不能重复添加 如果想重复添加请使用另外一个API 使用GUID");
            return false;
        }

        int guid = 0;
        if (!Add(ref guid, totalTime, interval, timerCallback, forever, startCallback))
        {
            return false;
        }

        m_CallbackGuidDic[timerCallback] = guid;
        return true;
    }

    /// <summary>It never calls again. True for 0, which stands for none.</summary>
    public bool Remove(int guid)
    {
        if (guid == 0)
        {
            return true;
        }

        if ((m_AllCountDown.GetValueOrDefault(guid) ?? m_ToAddCountDown.GetValueOrDefault(guid)) is not { } data)
        {
            return false;
        }

        // At once, so that the same callback can count again in this frame.
        ForgetCallback(data);
        m_RemoveGuid.Add(guid);
        return true;
    }

    /// <summary>Sets the caller's number to 0 when it was known.</summary>
    public bool Remove(ref int guid)
    {
        if (!Remove(guid))
        {
            return false;
        }

        guid = 0;
        return true;
    }

    public double GetRemainTime(int guid) => m_AllCountDown.TryGetValue(guid, out CountDownData? data) ? data.TotalTime - data.ElapseTime : 0;

    /// <summary>Makes the last call now.</summary>
    public bool ForceToEndTime(int guid)
    {
        if (!m_AllCountDown.TryGetValue(guid, out CountDownData? data))
        {
            return false;
        }

        data.ElapseTime = data.TotalTime;
        Call(data, 0, data.TotalTime);
        Remove(guid);
        return true;
    }

    public bool Restart(int guid) => SetElapseTime(guid, 0);

    public bool SetElapseTime(int guid, double elapseTime)
    {
        if (!m_AllCountDown.TryGetValue(guid, out CountDownData? data))
        {
            return false;
        }

        data.Restart(elapseTime);
        return true;
    }

    public bool Remove(TimerCallback timerCallback) => m_CallbackGuidDic.TryGetValue(timerCallback, out int guid) && Remove(guid);

    public double GetRemainTime(TimerCallback timerCallback) => GetRemainTime(m_CallbackGuidDic.GetValueOrDefault(timerCallback));

    public bool ForceToEndTime(TimerCallback timerCallback) => ForceToEndTime(m_CallbackGuidDic.GetValueOrDefault(timerCallback));

    public bool Restart(TimerCallback timerCallback) => Restart(m_CallbackGuidDic.GetValueOrDefault(timerCallback));

    public bool SetElapseTime(TimerCallback timerCallback, double elapseTime) => SetElapseTime(m_CallbackGuidDic.GetValueOrDefault(timerCallback), elapseTime);

    /// <summary>One pass over all count-downs. What callbacks add or remove takes effect in the next one.</summary>
    public void ManagerUpdate()
    {
        Join();
        RemoveEnded();
        double now = GetTime();
        foreach (CountDownData data in m_AllCountDown.Values)
        {
            Tick(data, now);
        }
    }

    protected override GameTask<bool> MgrAsyncInit()
    {
        m_AllCountDown.Clear();
        m_ToAddCountDown.Clear();
        m_CallbackGuidDic.Clear();
        m_RemoveGuid.Clear();
        Run().Forget();
        return GameTask.FromResult(true);
    }

    protected override void OnDispose()
    {
    }

    // Real time throughout: a game that stands still must not keep its screens blocked.
    private async GameTask Run()
    {
        while (!Disposed)
        {
            ManagerUpdate();

            // SPEED: one wait for as long as nothing counts; a new one every other frame would fill the heap.
            await (HasWork() ? GameTask.DelayReal(m_UpdataAsyncDelay / 1000.0) : GameTask.Until(HasWork));
        }
    }

    private bool HasWork() => Disposed || m_AllCountDown.Count > 0 || m_ToAddCountDown.Count > 0;

    private void Join()
    {
        foreach ((int guid, CountDownData data) in m_ToAddCountDown)
        {
            if (!m_AllCountDown.TryAdd(guid, data))
            {
                Logger.Log("<color=red> 添加的这个已经存在 :{0}</color>", guid);
            }
        }

        m_ToAddCountDown.Clear();
    }

    private void RemoveEnded()
    {
        foreach (int guid in m_RemoveGuid)
        {
            if (m_AllCountDown.Remove(guid, out CountDownData? data))
            {
                ForgetCallback(data);
                RefPool.Put(data);
            }
        }

        m_RemoveGuid.Clear();
    }

    private void ForgetCallback(CountDownData data)
    {
        if (data.TimerCallback is { } callback && m_CallbackGuidDic.GetValueOrDefault(callback) == data.Guid)
        {
            m_CallbackGuidDic.Remove(callback);
        }
    }

    private void Tick(CountDownData data, double now)
    {
        data.ElapseTime = now - data.StartTime;
        if (data.TotalTime != 0 && data.ElapseTime >= data.TotalTime)
        {
            data.ElapseTime = data.TotalTime;
            Call(data, 0, data.TotalTime);
            if (data.Forver)
            {
                data.Restart(0);
            }
            else
            {
                m_RemoveGuid.Add(data.Guid);
            }
        }
        else if (now - data.LastCallBackTime >= data.Interval)
        {
            data.LastCallBackTime += data.Interval;
            Call(data, data.TotalTime - data.ElapseTime, data.ElapseTime);
        }
    }

    /// <summary>A callback that fails is logged; all the others count on.</summary>
    private static void Call(CountDownData data, double residue, double elapsed)
    {
        try
        {
            data.TimerCallback?.Invoke(residue, elapsed, data.TotalTime);
        }
        catch (Exception error)
        {
            Logger.LogError(error);
        }
    }
}
