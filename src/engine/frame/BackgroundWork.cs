namespace Tovan.Engine;

/// <summary>What runs on other threads and ends in a later frame. Whoever turns the world by a clock of his own lets it end first, so that a busy machine changes nothing.</summary>
public static class BackgroundWork
{
    private static int s_running;
    private static int s_begun;

    /// <summary>Those that have ended and wait for the frame.</summary>
    private static int s_arrived;

    /// <summary>The next frame brings the results of all that was begun.</summary>
    public static bool IsDone => Volatile.Read(ref s_running) <= Volatile.Read(ref s_arrived);

    /// <summary>How many pieces there have been so far: as long as it stays the same, nothing was begun.</summary>
    public static int Begun => Volatile.Read(ref s_begun);

    /// <summary>Lets it all end, so that the next frame has its results.</summary>
    /// <returns>False when some of it goes on for longer.</returns>
    public static bool Wait(double atMostSeconds = 60) => SpinWait.SpinUntil(static () => IsDone, TimeSpan.FromSeconds(atMostSeconds));

    internal static void Arrive(int change) => Interlocked.Add(ref s_arrived, change);

    internal static void Begin()
    {
        Interlocked.Increment(ref s_begun);
        Interlocked.Increment(ref s_running);
    }

    /// <summary>Call it when the result has been posted.</summary>
    internal static void End() => Interlocked.Decrement(ref s_running);
}
