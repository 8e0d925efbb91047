namespace Tovan.Engine.Tests;

public sealed class PackageTrialTests
{
    [Theory]
    [InlineData(0, false, true)]  // killed, or a power cut
    [InlineData(1, true, true)]   // closed with errors in the log
    [InlineData(1, false, false)] // closed in peace: it says nothing
    [InlineData(2, false, true)]  // and again: perhaps there was no way on
    public void An_update_fails_when_a_start_with_it_has_led_nowhere(int timesClosed, bool hasErrors, bool hasFailed)
    {
        string file = Path.Combine(DataFolder.Path, "game.trying");
        PackageTrial trial = new(file);
        trial.Begin("abc");
        Assert.Null(trial.FindFailed());
        for (int i = 0; i < timesClosed; i++)
        {
            trial.Continue();
            trial.Leave(hasErrors);
        }

        string start = Environment.GetEnvironmentVariable("VANTORRA_START")!;
        Environment.SetEnvironmentVariable("VANTORRA_START", "the next");
        Assert.Equal(hasFailed ? "abc" : null, trial.FindFailed());
        Environment.SetEnvironmentVariable("VANTORRA_START", start);
        trial.End();
    }
}
