namespace Tovan.Engine;

/// <summary>All waits that the loop ends: those tested once a frame, and those for a phase.</summary>
internal static class Waits
{
    private static readonly List<PolledWait> s_polled = [];

    public static PhaseWaits NextStep { get; } = new();

    public static PhaseWaits EndOfStep { get; } = new();

    public static PhaseWaits AfterLate { get; } = new();

    public static PhaseWaits AfterDraw { get; } = new();

    public static GameTask Add(PolledWait wait, CancellationToken token)
    {
        wait.CancelWith(token);
        if (!wait.IsDone)
        {
            wait.AskedInFrame = Clock.FrameNumber;
            s_polled.Add(wait);
        }

        return wait;
    }

    /// <summary>Tests in the order of asking; what is asked for meanwhile waits for the next frame.</summary>
    public static void Run()
    {
        int count = s_polled.Count;
        int kept = 0;
        for (int i = 0; i < s_polled.Count; i++)
        {
            PolledWait wait = s_polled[i];
            if (i < count && !wait.IsDone && wait.AskedInFrame < Clock.FrameNumber)
            {
                wait.Poll();
            }

            if (!wait.IsDone)
            {
                s_polled[kept++] = wait;
            }
        }

        s_polled.RemoveRange(kept, s_polled.Count - kept);
    }

    public static void Clear()
    {
        s_polled.Clear();
        NextStep.Clear();
        EndOfStep.Clear();
        AfterLate.Clear();
        AfterDraw.Clear();
    }
}

/// <summary>Tasks that end together when a phase comes round.</summary>
internal sealed class PhaseWaits
{
    private List<GameTask> _waiting = [];
    private List<GameTask> _ending = [];

    public GameTask Add(CancellationToken token)
    {
        GameTask task = new();
        task.CancelWith(token);
        if (!task.IsDone)
        {
            _waiting.Add(task);
        }

        return task;
    }

    public void Run()
    {
        if (_waiting.Count == 0)
        {
            return;
        }

        (_waiting, _ending) = (_ending, _waiting);
        for (int i = 0; i < _ending.Count; i++)
        {
            _ending[i].Complete();
        }

        _ending.Clear();
    }

    public void Clear()
    {
        _waiting.Clear();
        _ending.Clear();
    }
}

/// <summary>A wait with a test that the loop makes once a frame.</summary>
internal abstract class PolledWait : GameTask
{
    public long AskedInFrame { get; set; }

    public abstract bool IsDue { get; }

    public void Poll()
    {
        try
        {
            if (IsDue)
            {
                Complete();
            }
        }
        catch (Exception error)
        {
            Fail(error);
        }
    }
}

internal sealed class FrameWait(long frameNumber) : PolledWait
{
    public override bool IsDue => Clock.FrameNumber >= frameNumber;
}

internal sealed class TimeWait(double due, bool real) : PolledWait
{
    public override bool IsDue => (real ? Clock.UnscaledTime : Clock.FrameTime) >= due - 1e-9;
}

internal sealed class ConditionWait(Func<bool> holds, bool wanted) : PolledWait
{
    public override bool IsDue => holds() == wanted;
}
