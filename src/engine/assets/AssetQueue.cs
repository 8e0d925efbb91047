using System.Diagnostics;

namespace Tovan.Engine;

/// <summary>Loads that wait for their frame. Each frame works them off until its time slice is spent, but always at least one.</summary>
internal static class AssetQueue
{
    private static readonly PriorityQueue<Action, (uint, long)> s_waiting = new();
    private static readonly Queue<(Action Work, uint Priority, long AskedInFrame)> s_asked = new();
    private static long s_number;

    static AssetQueue()
    {
        FrameLoop.AddHook(FramePhase.FrameBegin, Run);
        FrameLoop.Resetting += static () =>
        {
            s_asked.Clear();
            s_waiting.Clear();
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
        while (s_waiting.TryDequeue(out Action? work, out _))
        {
            Guard.Run(work);
            if (Stopwatch.GetElapsedTime(start).TotalMilliseconds >= TimeSliceMs)
            {
                return;
            }
        }
    }
}
