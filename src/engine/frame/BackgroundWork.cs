namespace Tovan.Engine;

/// <summary>What runs on other threads and ends in a later frame. Whoever turns the world by a clock of his own lets it end first, so that a busy machine changes nothing.</summary>
public static class BackgroundWork
{
    private static int s_running;
    private static int s_begun;

    /// <summary>The next frame brings the results of all that was begun.</summary>
    public static bool IsDone => Volatile.Read(ref s_running) == 0;

    /// <summary>How many pieces there have been so far: as long as it stays the same, nothing was begun.</summary>
    public static int Begun => Volatile.Read(ref s_begun);

    internal static void Begin()
    {
        Interlocked.Increment(ref s_begun);
        Interlocked.Increment(ref s_running);
    }

    /// <summary>Call it when the result has been posted.</summary>
    internal static void End() => Interlocked.Decrement(ref s_running);
}
