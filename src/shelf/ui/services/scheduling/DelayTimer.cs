/*
 * Counts down in a frame listener of SchedulerMgr, which calls Update once a frame until the time
 * is used up or Dispose removes the node.
 */
using Tovan.Engine;

namespace QaviFramework;

/// <summary>Runs a task once, after some seconds of game time; disposing it first prevents that.</summary>
public sealed class DelayTimer : IDisposable
{
    private readonly LinkedListNode<Action> updateHandle;
    private readonly Action? task;
    private float leftTime;

    private DelayTimer(float delayTime, Action? task)
    {
        this.task = task;
        leftTime = delayTime;
        updateHandle = SchedulerMgr.AddFrameListener(Update);
    }

    public static DelayTimer Delay(float delay, Action? task) => new(delay, task);

    public void Dispose() => SchedulerMgr.RemoveFrameListener(updateHandle);

    private void Update()
    {
        leftTime -= Clock.DeltaTime;
        if (leftTime > 0)
        {
            return;
        }

        // Leaves the frame list before the task runs, so the task cannot come twice; a later
        // Dispose finds the node in no list and does nothing.
        Dispose();
        if (task is not null)
        {
            SchedulerMgr.Run(task);
        }
    }
}
