namespace Tovan.Network.Tests;

public class FrameBudgetTests
{
    /// <summary>Each packet takes 10 ms. The first frame of all takes one, to be careful.</summary>
    [Fact]
    public void A_backlog_gets_more_time_and_calm_takes_it_back()
    {
        long now = 0;
        NetFrameLimiter limiter = new(() => now);
        int Frame(int waiting)
        {
            limiter.FrameStart();
            int taken = 0;
            while (taken < waiting)
            {
                taken++;
                now += 10;
                if (limiter.Progress())
                {
                    break;
                }
            }

            limiter.FrameEnd();
            return taken;
        }

        Assert.Equal(0, Frame(0));
        Assert.Equal([2, 3, 3, 4, 4], Enumerable.Range(0, 5).Select(_ => Frame(100)));

        // Five calm frames change nothing, and each further one takes a step back: five steps had been taken.
        Assert.All(Enumerable.Range(0, 5 + 5), _ => Frame(0));
        Assert.Equal(2, Frame(100));
    }
}
