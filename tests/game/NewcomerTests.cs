using Tovan.Vantorra.GamePlay;
using Tovan.Vantorra.LogicDefines.Interfaces;

namespace Tovan.Vantorra.Tests;

/// <summary>The first evening with the game.</summary>
public sealed class NewcomerTests(ITestOutputHelper output) : FreshWorld
{
    private const double MostSecondsOfLessons = 360;

    private readonly LogLines _log = new();

    [Fact]
    public void A_new_player_goes_by_keys_alone_from_the_first_start_through_lessons_and_reward_into_his_first_match()
    {
        using WholeGame game = new(withLessons: true);
        Newcomer person = new();
        using Pictures? pictures = Pictures.Take(person, () => game.Seconds);
        try
        {
            MatchTests.RunUntil(game, person, pictures, () => person.HasSeen(nameof(GameState.Running)), 700, "the first match");
            double onTheRoad = game.Seconds + 5;
            MatchTests.RunUntil(game, person, pictures, () => game.Seconds > onTheRoad, 10, "a few seconds on the road");
        }
        finally
        {
            output.WriteLine(string.Join('\n', person.Moments.Select(static m => $"{m.Seconds,7:0.0} {m.Name}")));
            output.WriteLine(string.Join('\n', _log.Errors.Select(static text => string.Join('\n', text.Split('\n').Take(7))).Distinct().Take(40)));
        }

        INewbieGuideManager guide = Kernel.Inst.GetModule<INewbieGuideManager>()!;
        Assert.True(guide.IsCompletedGuide && guide.IsReceivedReward && guide.CompleteEnforceMatch);
        Assert.InRange(person.Lessons.To - person.Lessons.From, 60, MostSecondsOfLessons);
    }

    public override void Dispose()
    {
        base.Dispose();
        _log.Dispose();
    }
}
