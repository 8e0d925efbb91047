using System.Globalization;
using System.Runtime;
using System.Runtime.InteropServices;
using Tovan.Engine;
using Tovan.Vantorra.GamePlay;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Tovan.Vantorra.Tests;

/// <summary>Which frames of a match a player would feel, and what began in them.</summary>
public sealed class LongFrames(ITestOutputHelper output) : FreshWorld
{
    /// <summary>The release build counts: <c>dotnet build -c Release tests/game</c>, then <c>GameTests -method "*LongFrames*" -explicit on -showLiveOutput</c>.</summary>
    [Fact(Explicit = true)]
    public void Of_a_match()
    {
        const double LongMs = 12;
        using WholeGame game = new(int.TryParse(Environment.GetEnvironmentVariable("SEED"), out int seed) ? seed : 1);
        Person person = new();

        // As the hall does in a window.
        CodeAhead.Begin();
        int moments = 0;
        int frames = 0;
        while (!(person.HasSeen(PanelName.GameResultPanel) && person.IsInHall) && game.Seconds < 700)
        {
            // Messages must come within frames, as in a real match, so nobody waits for them here.
            game.Tick();
            Thread.Sleep(2);
            person.Play(game.Seconds);
            (double start, TimeSpan compiled, TimeSpan collected) = (WorkedMs(), JitInfo.GetCompilationTime(currentThread: true), GC.GetTotalPauseDuration());
            FrameLoop.RunFrame(WholeGame.FrameSeconds);
            double ms = WorkedMs() - start;
            bool isLoading = WholeGame.IsOpen(PanelName.LoadingPanel);
            if (ms > LongMs && PlayManager.Ins is not null && !isLoading)
            {
                frames++;
                string news = string.Join(", ", person.Moments.Skip(moments).Select(static moment => moment.Name));
                output.WriteLine(string.Create(CultureInfo.InvariantCulture,
                    $"{game.Seconds,7:0.00} s {ms,5:0.0} ms, compiling {(JitInfo.GetCompilationTime(currentThread: true) - compiled).TotalMilliseconds:0.0}, collecting {(GC.GetTotalPauseDuration() - collected).TotalMilliseconds:0.0}  {news}"));
            }

            moments = person.Moments.Count;
        }

        output.WriteLine($"{frames} long frames");
    }

    /// <summary>Of the processor for this thread: others may keep the machine busy.</summary>
    private static double WorkedMs()
    {
        const int ThreadTime = 3;
        clock_gettime(ThreadTime, out Time time);
        return (time.Seconds * 1e3) + (time.Nanoseconds / 1e6);
    }

    [DllImport("libc")]
    private static extern int clock_gettime(int clock, out Time time);

    private record struct Time(long Seconds, long Nanoseconds);
}
