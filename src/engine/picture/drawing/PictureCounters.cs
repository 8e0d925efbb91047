using System.Diagnostics;
using Tovan.Engine.Drawing;

namespace Tovan.Engine.Picture;

/// <summary>What the last frame's picture took: draw calls, triangles and milliseconds for each pass.</summary>
public static class PictureCounters
{
    private static readonly int s_passes = Enum.GetValues<PicturePass>().Length;
    private static PassCount[] s_running = new PassCount[s_passes];
    private static PassCount[] s_last = new PassCount[s_passes];
    private static PicturePass s_pass;
    private static long s_since;
    private static long s_allocatedBefore;

    /// <summary>Waits for the graphics card after each pass, so that the milliseconds are its own. Slower as a whole.</summary>
    public static bool WaitsForCard { get; set; }

    public static int DrawCalls => Sum(static p => p.DrawCalls);

    public static int Triangles => Sum(static p => p.Triangles);

    public static double Milliseconds => s_last.Sum(static p => p.Milliseconds);

    /// <summary>Bytes of managed memory that drawing took from the heap; 0 while nothing new comes into view.</summary>
    public static long AllocatedBytes { get; private set; }

    public static PassCount Of(PicturePass pass) => s_last[(int)pass];

    internal static void Begin(PicturePass pass)
    {
        End();
        s_pass = pass;
    }

    internal static void Count(int triangles)
    {
        ref PassCount count = ref s_running[(int)s_pass];
        count = count with { DrawCalls = count.DrawCalls + 1, Triangles = count.Triangles + triangles };
    }

    internal static void BeginFrame()
    {
        s_since = Stopwatch.GetTimestamp();
        s_allocatedBefore = GC.GetAllocatedBytesForCurrentThread();
    }

    internal static void EndFrame()
    {
        End();
        (s_last, s_running) = (s_running, s_last);
        Array.Clear(s_running);
        AllocatedBytes = GC.GetAllocatedBytesForCurrentThread() - s_allocatedBefore;
    }

    private static void End()
    {
        if (WaitsForCard)
        {
            Gl.Api.Finish();
        }

        long now = Stopwatch.GetTimestamp();
        ref PassCount count = ref s_running[(int)s_pass];
        count = count with { Milliseconds = count.Milliseconds + Stopwatch.GetElapsedTime(s_since, now).TotalMilliseconds };
        s_since = now;
    }

    private static int Sum(Func<PassCount, int> part)
    {
        int sum = 0;
        foreach (PassCount count in s_last)
        {
            sum += part(count);
        }

        return sum;
    }
}
