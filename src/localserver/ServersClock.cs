using Tovan.Engine;

namespace Tovan.LocalServer;

/// <summary>The time of the servers. It stands still while they do: when the machine has slept, nobody was silent, and no race has gone on without its drivers.</summary>
internal static class ServersClock
{
    /// <summary>Milliseconds from one step to the next, of which there are ten a second. Beyond that the servers were not running, and the clock waits for them.</summary>
    private const long LongestPause = 2000;

    private static long s_slept;
    private static long s_limit = long.MaxValue;

    /// <summary>Milliseconds, UTC, without the time that the servers have slept.</summary>
    public static long NowMs => Math.Min(Clock.SteadyUtcMilliseconds - Volatile.Read(ref s_slept), Volatile.Read(ref s_limit));

    /// <summary>Goes before all other steps.</summary>
    public static void Step()
    {
        long steady = Clock.SteadyUtcMilliseconds;
        s_slept += Math.Max(0, steady - s_slept - s_limit);
        Volatile.Write(ref s_limit, steady - s_slept + LongestPause);
    }

    /// <summary>Nobody moves it on any more.</summary>
    public static void End()
    {
        Volatile.Write(ref s_limit, long.MaxValue);
        Volatile.Write(ref s_slept, 0);
    }
}
