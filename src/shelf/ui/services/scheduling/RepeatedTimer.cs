/*
 * Counts down in a frame listener of SchedulerMgr and starts over after each run, until Dispose
 * takes the node out of the frame list.
 */
using Tovan.Engine;

namespace QaviFramework;

/// <summary>Runs a task again and again until it is disposed.</summary>
public sealed class RepeatedTimer : IDisposable
{
    private readonly LinkedListNode<Action> updateHandle;
    private readonly Action? task;
    private readonly bool unscaled;

    private RepeatedTimer(float delay, float repeatTime, Action? task, bool unscaled)
    {
        this.task = task;
        this.unscaled = unscaled;
        LeftTime = delay;
        RepeatTime = repeatTime;
        updateHandle = SchedulerMgr.AddFrameListener(Update);
    }

    /// <summary>Seconds until the next run.</summary>
    public float LeftTime { get; private set; }

    /// <summary>Seconds between two runs.</summary>
    public float RepeatTime { get; }

    /// <summary>2 runs twice as often, 0 never.</summary>
    public float Speed { get; set; } = 1;

    public static RepeatedTimer Repeat(float interval, Action? task) => Repeat(interval, interval, task);

    public static RepeatedTimer Repeat(float delay, float interval, Action? task) => new(delay, interval, task, unscaled: false);

    public void Dispose() => SchedulerMgr.RemoveFrameListener(updateHandle);

    private void Update()
    {
        LeftTime -= (unscaled ? Clock.UnscaledDeltaTime : Clock.DeltaTime) * Speed;
        if (LeftTime > 0)
        {
            return;
        }

        // Time beyond zero is dropped: with 0.5 seconds and frames of 0.2, the run comes at 0.6
        // and the count begins again at 0.5. One frame gives one run at most, however long it was.
        LeftTime = RepeatTime;
        if (task is not null)
        {
            // Run logs what the task throws; if it escaped from Update, the scheduler would remove
            // this listener and the repeats would end.
            SchedulerMgr.Run(task);
        }
    }
}
