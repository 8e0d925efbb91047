namespace Tovan.Engine.Tests;

public sealed class PackageTrialTests
{
    /// <summary>Each letter is a start of the game: killed; closed at the start, in the hall, on the way to a match, after a match; with a fault in the hall or in the match.</summary>
    [Theory]
    [InlineData("k", false)]      // a power cut
    [InlineData("kk", true)]
    [InlineData("khk", true)]     // a look into the hall proves nothing
    [InlineData("kdk", false)]    // a match does
    [InlineData("s", false)]
    [InlineData("ss", true)]      // perhaps there was no way on
    [InlineData("wk", true)]
    [InlineData("hhhh", false)]
    [InlineData("fF", true)]
    [InlineData("dFFss", false)]  // not new any more, so it is not the update's fault
    [InlineData("dkk", true)]
    public void After_two_bad_ends_the_player_is_asked(string visits, bool isDoubted)
    {
        string own = Environment.GetEnvironmentVariable("VANTORRA_START") ?? "";
        int proofs = 0;
        PackageTrial trial = new(Path.Combine(DataFolder.Path, "game.visits")) { Proved = () => proofs++ };
        for (int i = 0; i < visits.Length; i++)
        {
            Assert.False(trial.IsDoubted);
            Environment.SetEnvironmentVariable("VANTORRA_START", $"start{i}");
            if (i == 0)
            {
                trial.Begin();
            }
            else
            {
                trial.Continue();
            }

            PackageTrial.Reach(visits[i] switch { 's' => VisitStage.Begun, 'w' => VisitStage.OnTheWay, 'd' or 'F' => VisitStage.Driving, _ => VisitStage.InHall });
            if (visits[i] is 'f' or 'F')
            {
                PackageTrial.NoteFault();
            }

            if (visits[i] != 'k')
            {
                trial.Leave();
            }
        }

        Environment.SetEnvironmentVariable("VANTORRA_START", "the next");
        Assert.Equal(isDoubted, trial.IsDoubted);
        Assert.Equal(visits.Count(static visit => visit == 'd'), proofs);
        trial.Forgive();
        Assert.False(trial.IsDoubted);
        trial.End();
        Environment.SetEnvironmentVariable("VANTORRA_START", own);
    }
}
