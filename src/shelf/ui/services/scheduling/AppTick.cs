namespace QaviFramework;

/// <summary>Counts milliseconds since it was first asked.</summary>
public sealed class AppTick
{
    private static readonly AppTick g_inst = new();

    private int m_lastTick = Environment.TickCount;
    private int m_count;

    private AppTick()
    {
    }

    public static int Count => g_inst.Get();

    public int Get()
    {
        int tick = Environment.TickCount;

        // Right also where the system's counter wraps.
        m_count += unchecked(tick - m_lastTick);
        m_lastTick = tick;
        return m_count;
    }
}
