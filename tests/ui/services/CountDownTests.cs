using QaviFramework;
using Tovan.Engine;

namespace Tovan.UI.Tests;

public sealed class CountDownTests : FreshWorld
{
    private readonly CountDownMgr _countDowns;

    public CountDownTests()
    {
        Clock.SetUtc(1_000_000);
        _countDowns = CountDownMgr.Inst;
        _countDowns.ManagerAsyncInit().Forget();
    }

    [Fact]
    public void It_calls_at_each_interval_and_once_at_the_end_also_while_the_game_stands_still()
    {
        Clock.TimeScale = 0;
        List<double> left = [];
        _countDowns.Add(0.3, 0.1, (residue, _, _) => left.Add(Math.Round(residue, 1)));
        Pass(0.05, 10);
        Assert.Equal([0.2, 0.1, 0], left);
    }

    [Fact]
    public void A_callback_that_fails_ends_no_other_count_down()
    {
        int ended = 0;
        _countDowns.Add(0.05, static (_, _, _) => throw new InvalidOperationException());
        _countDowns.Add(0.1, (_, _, _) => ended++);
        Pass(0.05, 5);
        Assert.Equal(1, ended);
    }

    [Fact]
    public void Started_again_it_counts_its_whole_time_and_forever_means_just_that()
    {
        int calls = 0;
        int guid = 0;
        _countDowns.Add(ref guid, 0.2, 0.2, (_, _, _) => calls++, forever: true, startCallback: false);
        Pass(0.05, 3);
        Assert.True(_countDowns.Restart(guid));
        Pass(0.05, 3);
        Assert.Equal(0, calls);
        Pass(0.05, 10);
        Assert.InRange(calls, 2, 3);
        Assert.True(_countDowns.Remove(ref guid));
        Assert.Equal(0, guid);
    }

    [Fact]
    public void A_callback_that_was_removed_can_count_again_at_once()
    {
        int calls = 0;
        QaviFramework.TimerCallback call = (_, _, _) => calls++;
        Assert.True(_countDowns.Add(call, 0.1));
        Assert.False(_countDowns.Add(call, 0.1));
        Assert.True(_countDowns.Remove(call));
        Assert.True(_countDowns.Add(call, 0.1));
        Pass(0.05, 6);
        Assert.Equal(1, calls);
    }

    private static void Pass(double seconds, int frames)
    {
        for (int i = 0; i < frames; i++)
        {
            Clock.SkipRealTime(seconds);
            FrameLoop.RunFrame(seconds);
        }
    }
}
