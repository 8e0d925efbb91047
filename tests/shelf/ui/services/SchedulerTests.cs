/*
 * Drives the scheduler and the timers frame by frame and checks order, counts and what an
 * exception leaves untouched.
 */
using QaviFramework;
using Tovan.Engine;

namespace Tovan.UI.Tests;

public sealed class SchedulerTests : FreshWorld
{
    [Fact]
    public void Tasks_run_in_their_order_and_a_failing_one_stops_only_itself()
    {
        List<string> done = [];
        int listened = 0;
        SchedulerMgr.AddFrameListener(() => listened++);
        SchedulerMgr.AddFrameListener(static () => throw new InvalidOperationException());
        SchedulerMgr.Loop(() => done.Add("loop"), 0);
        SchedulerMgr.DelayWithScale(() => done.Add("scaled"), 0);
        SchedulerMgr.Delay(() => done.Add("real"), 0);
        SchedulerMgr.Delay(() => done.Add("next"));
        // Waiting for the worker makes sure that its task is queued before the frame runs.
        Task.Run(() => SchedulerMgr.PostTask(() => done.Add("posted"))).Wait(TestContext.Current.CancellationToken);

        FrameLoop.RunFrame(0.02);
        // The tasks were registered almost in reverse, so this order comes from their kind. The
        // listener that throws holds up none of them.
        Assert.Equal(["posted", "next", "real", "scaled", "loop"], done);
        FrameLoop.RunFrame(0.02);
        Assert.Equal("loop", done[^1]);
        Assert.Equal(2, listened);
    }

    [Fact]
    public void A_timer_runs_once_a_repeated_one_until_its_end()
    {
        int once = 0;
        int often = 0;
        DelayTimer.Delay(0.03f, () => once++);
        using (RepeatedTimer timer = RepeatedTimer.Repeat(0.04f, () => often++))
        {
            // At double speed a frame of 0.02 counts as 0.04, one full interval, so ten frames
            // give ten calls. Leaving the using block stops the timer, and the eleventh frame adds
            // none.
            timer.Speed = 2;
            for (int i = 0; i < 10; i++)
            {
                FrameLoop.RunFrame(0.02);
            }
        }

        FrameLoop.RunFrame(0.02);
        Assert.Equal((1, 10), (once, often));
    }
}
