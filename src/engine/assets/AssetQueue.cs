using System.Diagnostics;
using Tovan.Engine.Drawing;

namespace Tovan.Engine;

/// <summary>Loads that wait for their frame. Each frame works them off until its time slice is spent, but always at least one.</summary>
/// <remarks>A slice shorter than a frame is the most that a game in play gives: if the last frame had less to spare, this one gives less.</remarks>
internal static class AssetQueue
{
    private static readonly PriorityQueue<Action, (uint, long)> s_waiting = new();
    private static readonly Queue<(Action Work, uint Priority, long AskedInFrame)> s_asked = new();
    private const int LowestFrameRate = 30;

    /// <summary>Behind a loading screen a frame may take long: only its bar moves.</summary>
    private const double HurriedSliceMs = 60;

    /// <summary>The part of a frame that loads get even when the game is too slow already.</summary>
    private const double LeastShare = 1 / 16.0;
    private static long s_number;
    private static double s_spentMs;
    private static double s_otherWorkMs;

    static AssetQueue()
    {
        FrameLoop.AddHook(FramePhase.FrameBegin, Run);

        // Before the finished picture is shown: that waits for the next frame's time.
        FrameLoop.AddHook(FramePhase.Draw, static () => s_otherWorkMs = (Clock.FrameWork * 1000) - s_spentMs, DrawOrder.Present - 1);
        FrameLoop.Resetting += static () =>
        {
            s_asked.Clear();
            s_waiting.Clear();
            s_otherWorkMs = 0;
        };
    }

    public static int TimeSliceMs { get; set; } = 30;

    public static void Add(Action work, uint priority) => s_asked.Enqueue((work, priority, Clock.FrameNumber));

    private static void Run()
    {
        // What this very frame asked for waits for the next, so that no load ever ends in the frame of its call.
        while (s_asked.TryPeek(out (Action Work, uint Priority, long AskedInFrame) next) && next.AskedInFrame < Clock.FrameNumber)
        {
            s_asked.Dequeue();
            s_waiting.Enqueue(next.Work, (uint.MaxValue - next.Priority, s_number++));
        }

        long start = Stopwatch.GetTimestamp();
        double slice = Slice();
        s_spentMs = 0;
        while (s_spentMs < slice && s_waiting.TryDequeue(out Action? work, out _))
        {
            Guard.Run(work);
            s_spentMs = Clock.IsStepped ? s_spentMs + 1 : Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        }
    }

    /// <summary>Half of what the last frame had to spare; what is loaded has to be set up as well.</summary>
    private static double Slice()
    {
        if (Window.IsInHurry)
        {
            return Math.Max(TimeSliceMs, HurriedSliceMs);
        }

        double frameMs = 1000.0 / Math.Max(Window.TargetFrameRate, LowestFrameRate);
        return TimeSliceMs < frameMs ? Math.Clamp((frameMs - s_otherWorkMs) / 2, frameMs * LeastShare, Math.Max(TimeSliceMs, frameMs * LeastShare)) : TimeSliceMs;
    }
}
