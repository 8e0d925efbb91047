using Tovan.Engine;

namespace QaviFramework;

/// <summary>Takes all lists of a frame back when its late callbacks are over.</summary>
public static class AutoListPool
{
    private static readonly List<Recycler> g_recyclers = [];
    private static bool g_dirty;

    static AutoListPool() => FrameLoop.AddHook(FramePhase.AfterLate, RecycleAll);

    internal static void Add(Recycler recycler) => g_recyclers.Add(recycler);

    internal static void MarkDirty() => g_dirty = true;

    internal static void RecycleAll()
    {
        if (!g_dirty)
        {
            return;
        }

        g_dirty = false;
        foreach (Recycler recycler in g_recyclers)
        {
            if (recycler.Dirty)
            {
                recycler.Recycle();
            }
        }
    }
}

/// <summary>Lists for the rest of the frame: nobody gives them back, and nobody may keep them.</summary>
public static class AutoListPool<T>
{
    private static readonly ListPool g_pool = new();

    static AutoListPool() => AutoListPool.Add(g_pool);

    public static List<T> Get() => g_pool.Get();

    private sealed class ListPool : Recycler
    {
        private readonly List<List<T>> m_pool = [];

        // Those before it are lent.
        private int m_index;

        public List<T> Get()
        {
            if (m_index == m_pool.Count)
            {
                m_pool.Add([]);
            }

            Dirty = true;
            AutoListPool.MarkDirty();
            return m_pool[m_index++];
        }

        public override void Recycle()
        {
            for (; m_index > 0; m_index--)
            {
                m_pool[m_index - 1].Clear();
            }

            Dirty = false;
        }
    }
}
