/*
 * Drives the time machine by hand, calling its phases with chosen steps instead of running a frame
 * loop. Callbacks write into _heard, whose order shows which ran, when and how often. The rules
 * under test are the order of calls, the identity of a registration, the life of a ticket, and
 * changes made while a phase runs. Hear, HearNew and HearCount are named methods, so that separate
 * calls can refer to the same registration.
 */
using System.Diagnostics;

namespace Tovan.Core.Tests;

public sealed class TimeMachineTests : FreshWorld
{
    private static ITimeMachine Time => Core.TimeMachine;
    private readonly List<string> _heard = [];

    [Fact]
    public void Higher_orders_run_first_and_a_freed_place_is_taken_again()
    {
        foreach (int order in (int[])[0, 5, -3])
        {
            Time.RegisterUpdate(_ => _heard.Add($"{order}"), order);
        }

        ITimeTicket b = Time.RegisterUpdate(_ => _heard.Add("b"))!;
        Time.RegisterUpdate(_ => _heard.Add("c"));
        b.Dispose();
        Time.RegisterUpdate(_ => _heard.Add("d"));
        Time.OnUpdate(0.1f);
        // Higher orders come first, and equal ones follow their places. The "d" was registered
        // last but took the place freed by "b", so it runs before "c".
        Assert.Equal(["5", "0", "d", "c", "-3"], _heard);
    }

    [Fact]
    public void One_method_of_one_object_is_one_registration_in_each_phase()
    {
        ITimeTicket first = Time.RegisterFixedUpdate(Hear, 1)!;
        // Target and method decide the identity, not the delegate object, so this returns the
        // first ticket again. The late phase below counts separately.
        ITimeTicket second = Time.RegisterFixedUpdate(Hear, 9)!;
        Time.RegisterLateUpdate(Hear);
        Assert.Equal(first, second);
        Assert.Equal(first.GetHashCode(), second.GetHashCode());
        Time.OnFixedUpdate(1);
        second.Dispose();
        Time.OnFixedUpdate(2);
        Time.RegisterFixedUpdate(Hear);

        // The old ticket is spent and leaves the new registration alone.
        first.Dispose();
        Time.OnFixedUpdate(3);
        Time.RemoveFixedUpdate(Hear);
        Time.OnFixedUpdate(4);
        Time.OnLateUpdate(5);
        Assert.Equal(["1", "3", "5"], _heard);
    }

    [Fact]
    public void Callbacks_may_register_and_remove_while_their_phase_runs()
    {
        // Declared first so that the callback can capture it, and assigned before the phase runs.
        ITimeTicket later = null!;
        Time.RegisterUpdate(_ =>
        {
            _heard.Add("first");
            later.Dispose();
            Time.RegisterUpdate(HearNew, 100);
        }, 10);
        later = Time.RegisterUpdate(_ => _heard.Add("removed"))!;
        Time.OnUpdate(0);
        // A removal takes effect within the running pass, but an addition waits for the next one,
        // whatever its order.
        Assert.Equal(["first"], _heard);
        Time.OnUpdate(0);
        // Order 100 now runs ahead of 10. Registering HearNew a second time adds nothing.
        Assert.Equal(["first", "new", "first"], _heard);
    }

    [Fact]
    public void A_timer_fires_at_whole_frames_and_ends_after_its_repeats()
    {
        Time.RegisterTimer(n => _heard.Add($"{n}"), 1, repeats: 3);
        Time.RegisterTimer(_ => _heard.Add("never"), 0.1f, repeats: 0);
        List<int> counts = [];
        for (int pass = 0; pass < 12; pass++)
        {
            Time.OnTimerUpdate(0.4f);
            counts.Add(_heard.Count);
        }

        // Steps of 0.4 reach 1.2 in the third pass. The extra 0.2 is dropped, so the timer fires
        // in passes 3, 6 and 9; carried over, it would have brought the third call to pass 8.
        Assert.Equal([0, 0, 1, 1, 1, 2, 2, 2, 3, 3, 3, 3], counts);
        Assert.Equal(["1", "2", "3"], _heard);
    }

    [Fact]
    public void A_timer_can_be_removed_and_registered_again_at_any_moment()
    {
        Time.RegisterTimer(HearCount, 1)!.Dispose();
        Time.OnTimerUpdate(1);
        Assert.Empty(_heard);

        // Closed and opened again within one frame, a count-down must still run, whatever becomes of its old ticket.
        ITimeTicket old = Time.RegisterTimer(HearCount, 1)!;
        old.Dispose();
        Time.RegisterTimer(HearCount, 1);
        old.Dispose();
        Time.OnTimerUpdate(1);
        Assert.Equal(["#1"], _heard);

        // Registering a running timer again restarts it with the new interval. The first step of 1
        // stays silent, and the count begins at #1 again.
        Time.RegisterTimer(HearCount, 2);
        Time.OnTimerUpdate(1);
        Time.OnTimerUpdate(1);
        Assert.Equal(["#1", "#1"], _heard);
        Time.RemoveTimer(HearCount);
        Time.OnTimerUpdate(9);
        Time.OnTimerUpdate(9);
        Assert.Equal(2, _heard.Count);
    }

    [Fact]
    public void Missing_callbacks_and_intervals_give_no_ticket()
    {
        using LogLines log = new();
        // A null callback gives null without a word, while an interval of 0 also logs an error.
        Assert.Null(Time.RegisterUpdate(null));
        Assert.Null(Time.RegisterTimer(null, 1));
        Assert.Empty(log.Errors);
        Assert.Null(Time.RegisterTimer(HearCount, 0));
        Assert.Contains("定时器的间隔必须大于0", Assert.Single(log.Errors));
        Assert.Null(Time.RegisterTimer(HearCount, float.NaN));
        Time.RemoveUpdate(null);
        Time.RemoveTimer(null);
    }

    [Fact]
    public void The_frame_is_measured_from_its_first_step()
    {
        Time.StartFrameLogicTimer();
        Time.SetFrameStartTime();
        Thread.Sleep(20);
        // The frame already has its start, so this later call must not move it. Otherwise the 20
        // ms of sleep would be lost.
        Time.SetFrameStartTime();
        Time.FrameTimingEnd();
        long elapsed = Time.CurrentFrameElapsedTimeTicks;
        // Ticks are 100 ns long: 190,000 are 19 ms, just under the sleep to allow for timer
        // precision.
        Assert.InRange(elapsed, 190_000, 600_000_000);
        long before = Stopwatch.GetTimestamp();
        // After FrameTimingEnd a new start is accepted, and the elapsed time begins near zero.
        Time.SetFrameStartTime();
        Assert.InRange(Time.CurrentFrameElapsedTimeTicks, 0, Stopwatch.GetElapsedTime(before).Ticks + 1);
    }

    [Fact]
    public void A_callback_that_fails_every_frame_stops_no_other()
    {
        // Order 5 puts the failing callback ahead of the healthy one. Its exception must neither
        // leave OnUpdate nor cost it or the others their next pass.
        Time.RegisterUpdate(_ => throw new InvalidOperationException(), order: 5);
        Time.RegisterUpdate(HearNew);
        Time.RegisterTimer(_ => throw new InvalidOperationException(), 0.1f, order: 5);
        Time.RegisterTimer(_ => _heard.Add("timer"), 0.1f);
        for (int i = 0; i < 2; i++)
        {
            Time.OnUpdate(0.1f);
            Time.OnTimerUpdate(0.1f);
        }

        Assert.Equal(["new", "timer", "new", "timer"], _heard);
    }

    [Fact]
    public void A_busy_frame_allocates_nothing()
    {
        int sum = 0;
        for (int i = 0; i < 200; i++)
        {
            // A copy for each turn gives each lambda its own target. Sharing one target, the 200
            // registrations would count as one.
            int own = i;
            Time.RegisterUpdate(_ => sum += own, i % 5);
            Time.RegisterTimer(_ => sum += own, 0.01f, order: i % 5);
        }

        Assert.Equal(0, Allocations.Of(() =>
        {
            Time.OnUpdate(0.02f);
            // The step of 0.02 exceeds the interval of 0.01, so the timers fire within the
            // measured frame.
            Time.OnTimerUpdate(0.02f);
        }));
        Assert.True(sum > 0);
    }

    private void Hear(float dt) => _heard.Add($"{dt}");

    private void HearNew(float dt) => _heard.Add("new");

    private void HearCount(int count) => _heard.Add($"#{count}");
}
