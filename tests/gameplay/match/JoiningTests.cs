using Tovan.Core.Utils;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.LogicDefines.Enums;
using VantorraV2;

namespace Tovan.Vantorra.GamePlay.Tests.Match;

/// <summary>A team mate has a duel, and the player comes to help.</summary>
public sealed class JoiningTests : FreshWorld
{
    private readonly DeskMatch _match = new(new Team.GameController());
    private readonly PKMatchInfo _duel = new()
    {
        Id = 7,
        SourceTeam = 1,
        TargetTeam = 2,
        State = (int)PkState.PkStatePrepare,
        JoinPkTimeMs = TimeUtil.GetServerTimestamp() + 60_000,
        JoinDist = 100,
        SourcePlayers = { new PKPlayer { Uid = 2, Team = 1, Index = 2 } },
        TargetPlayers = { new PKPlayer { Uid = 3, Team = 2, Index = 1 } },
    };

    public JoiningTests()
    {
        _match.Common.GameMode = (int)GameMode.RankTeam2v2Game;
        _match.Common.State = (int)GameState.Running;
        _match.Common.Players.AddRange([DeskMatch.Driver(DeskMatch.Self, 1), DeskMatch.Driver(2, 1, index: 2), DeskMatch.Driver(3, 2)]);
        _match.Common.PK = new PKInfo { MatchList = { _duel } };
        _match.Send();
        _match.Controller.ViewManager.SetCanSyncView(true);
        _match.Controller.ViewManager.Start();
        Tell();
    }

    public override void Dispose()
    {
        _match.Dispose();
        base.Dispose();
    }

    [Fact]
    public void Whoever_joins_races_as_if_he_had_been_there_from_the_start_and_hears_the_end()
    {
        List<string> told = [];
        Kernel.Event.AddListener(GameplayEvent.SHOW_TEAMPK_BANNER, _ => told.Add("begins"));
        Kernel.Event.AddListener(GameplayEvent.SHOW_TEAMPK_MEJOIN, _ => told.Add("joined"));
        Kernel.Event.AddListener(GameplayEvent.SHOW_TEAMPK_OVER, (_, _) => told.Add("over"));
        ViewManager views = _match.Controller.ViewManager;
        Assert.Null(views.selfDuelView);
        _duel.SourcePlayers.Add(new PKPlayer { Uid = DeskMatch.Self, Team = 1, Index = 1, IsJoin = true });
        Tell();
        Assert.NotNull(views.selfDuelView);
        Assert.Same(views.selfDuelView, views.TeamDuelViews[1]);

        _duel.State = (int)PkState.PkStateRunning;
        _duel.CheckPointList.Add(DeskMatch.Goal(1, 0, 500));
        Tell();
        _duel.State = (int)PkState.PkStateOver;
        _duel.WinTeamList.Add(1);
        Tell();
        Assert.Equal(["joined", "over"], told);
    }

    [Fact]
    public void A_duel_can_be_joined_until_it_is_over()
    {
        Assert.Equal(7, Team.PlayManager.Ins!.GetClosedPKMatchInfoByTeam(1, default)?.Id.Value);
        _duel.State = (int)PkState.PkStateOver;
        Tell();
        Assert.Null(Team.PlayManager.Ins.GetClosedPKMatchInfoByTeam(1, default));
    }

    private void Tell()
    {
        _match.Send();
        _match.Announce();
        _match.Controller.ViewManager.OnUpdate(0.02f);
    }
}
