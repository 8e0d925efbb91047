using System.Globalization;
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
        using WholeGame game = new(int.TryParse(Environment.GetEnvironmentVariable("SEED"), out int seed) ? seed : 1);
        Person person = new();

        // As the hall does in a window.
        CodeAhead.Begin();
        CodeAhead.Await();
        using FrameNotes notes = new();
        int moments = 0;
        while (!(person.HasSeen(PanelName.GameResultPanel) && person.IsInHall) && game.Seconds < 700)
        {
            // Messages must come within frames, as in a real match, so nobody waits for them here.
            game.Tick();
            Thread.Sleep(2);
            person.Play(game.Seconds);
            bool isPlayed = PlayManager.Ins is not null && !WholeGame.IsOpen(PanelName.LoadingPanel);
            notes.Begin(string.Create(CultureInfo.InvariantCulture, $"{game.Seconds:0.00} s {string.Join(", ", person.Moments.Skip(moments).Select(static moment => moment.Name))}"));
            moments = person.Moments.Count;
            FrameLoop.RunFrame(WholeGame.FrameSeconds);
            if (isPlayed)
            {
                notes.End();
            }
        }

        foreach (string line in notes.Tell(longest: 20))
        {
            output.WriteLine(line);
        }
    }
}
