namespace QaviFramework;

/// <summary>Lends objects until the time has moved on; nobody gives them back.</summary>
public class AutoRecycleObjPool<T>(ITimeProvider timer, Func<T> newCallback, Action<T> clearCallback)
{
    private readonly List<PoolVo> m_uses = [];
    private readonly List<PoolVo> m_frees = [];
    private int m_lastUpdateTime;

    public T Get()
    {
        Update();
        PoolVo lent = m_frees.Pop() ?? new PoolVo(newCallback());
        lent.Timeout = timer.Time + 1;
        m_uses.Add(lent);
        return lent.Value;
    }

    /// <summary>Takes back what is due; <see cref="Get"/> does it first.</summary>
    public void Update()
    {
        if (m_uses.Count == 0 || timer.Time == m_lastUpdateTime)
        {
            return;
        }

        m_lastUpdateTime = timer.Time;
        for (int i = 0; i < m_uses.Count;)
        {
            PoolVo lent = m_uses[i];
            if (lent.Timeout > m_lastUpdateTime)
            {
                i++;
                continue;
            }

            m_uses.FastRemoveAt(i);
            clearCallback(lent.Value);
            m_frees.Add(lent);
        }
    }

    private sealed class PoolVo(T value)
    {
        /// <summary>From this time on it counts as given back.</summary>
        public int Timeout;

        public T Value => value;
    }
}
