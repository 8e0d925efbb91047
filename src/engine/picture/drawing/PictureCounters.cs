using System.Diagnostics;

namespace Tovan.Engine.Picture;

/// <summary>What the last frame's picture took.</summary>
public static class PictureCounters
{
    private static int s_drawCalls;
    private static int s_triangles;
    private static long s_since;

    public static int DrawCalls { get; private set; }

    public static int Triangles { get; private set; }

    public static double Milliseconds { get; private set; }

    internal static void Count(int triangles)
    {
        s_drawCalls++;
        s_triangles += triangles;
    }

    internal static void BeginFrame() => s_since = Stopwatch.GetTimestamp();

    internal static void EndFrame()
    {
        (DrawCalls, Triangles, Milliseconds) = (s_drawCalls, s_triangles, Stopwatch.GetElapsedTime(s_since).TotalMilliseconds);
        s_drawCalls = s_triangles = 0;
    }
}
