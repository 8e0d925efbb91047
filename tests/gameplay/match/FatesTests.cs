using Tovan.Vantorra.GamePlay.Model;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.LogicDefines.Enums;
using VantorraV2;

namespace Tovan.Vantorra.GamePlay.Tests.Match;

/// <summary>What has become of a driver, which place that is, and who hears of it.</summary>
public sealed class FatesTests : FreshWorld
{
    private const int Mate = 2;
    private const int Rival = 3;

    private readonly DeskMatch _match;
    private readonly PKMatchInfo _duel = new() { Id = 7, SourceTeam = 1, TargetTeam = 2, State = (int)PkState.PkStateRunning };

    public FatesTests()
    {
        _match = new DeskMatch(new Team.GameController());
        _match.Common.GameMode = (int)GameMode.RankTeam2v2Game;
        _match.Common.State = (int)GameState.Running;
        _match.Common.Players.AddRange([DeskMatch.Driver(DeskMatch.Self, 1), DeskMatch.Driver(Mate, 1, 2), DeskMatch.Driver(Rival, 2), DeskMatch.Driver(4, 2, 2), DeskMatch.Driver(5, 3), DeskMatch.Driver(6, 3, 2)]);
        _duel.SourcePlayers.Add(new PKPlayer { Uid = DeskMatch.Self, Team = 1 });
        _duel.TargetPlayers.Add(new PKPlayer { Uid = Rival, Team = 2 });
        _match.Common.PK = new PKInfo { MatchList = { _duel } };
        _match.Send();
    }

    private Fates Fates => ((BattlePlayManager)_match.Controller.PlayManager).Fates;

    private PlayerModelData Self => _match.Data.PlayerDatas[DeskMatch.Self];

    private PKMatchInfoModelData Duel => _match.Data.duelInfos.OriginDatas[7];

    public override void Dispose()
    {
        _match.Dispose();
        base.Dispose();
    }

    [Theory]
    [InlineData(GameMode.RankTeam2v2Game, GameState.Running, false, false, "CostsPoints")] // the server counts him as the last, whatever his mate does
    [InlineData(GameMode.RankTeam2v2Game, GameState.Running, true, false, "KeepsPlace")]
    [InlineData(GameMode.RankTeam2v2Game, GameState.Running, true, true, "cs_1")] // all is settled
    [InlineData(GameMode.RankTeam2v2Game, GameState.Final, false, false, "KeepsPlace")]
    [InlineData(GameMode.RankTeam2v2Game, GameState.Final, false, true, "LastRace")]
    [InlineData(GameMode.Solo_Desert, GameState.Running, false, true, "cs_1")] // no points to win there
    public void Whoever_wants_to_leave_is_told_what_that_costs(GameMode mode, GameState state, bool isOut, bool isMateOut, string question)
    {
        (_match.Common.GameMode, _match.Common.State) = ((int)mode, (int)state);
        _match.Common.Players[0].AliveState = isOut ? 2 : 1;
        _match.Common.Players[1].AliveState = isMateOut ? 2 : 1;
        _match.Send();
        _match.Announce();
        Assert.Equal($"InGameSettingsPanel.{question}", LeaveQuestion.Key);
    }

    [Theory]
    [InlineData(1, false, false, Fate.DuelWon, true)]
    [InlineData(2, false, false, Fate.DuelLost, true)]
    [InlineData(2, true, false, Fate.OutByDuel, true)]
    [InlineData(2, true, true, Fate.OutInStorm, false)]
    [InlineData(1, true, true, Fate.OutInStorm, false)] // both went out in the same second: nobody has won anything
    [InlineData(0, false, false, Fate.Open, false)] // cut off before its start
    public void A_duel_that_nobody_finished_has_one_end_for_each_of_its_drivers(int winner, bool isOut, bool inStorm, Fate fate, bool isHeard)
    {
        Assert.True(Fates.IsHeard(Duel));
        if (inStorm)
        {
            Kernel.Event.Invoke(EventName.SHOW_BROADCAST_OUT_BY_CIRCLE, DeskMatch.Self);
        }

        _duel.State = (int)PkState.PkStateOver;
        _duel.WinTeamList.AddRange(winner > 0 ? [winner] : []);
        if (isOut)
        {
            PutOut(DeskMatch.Self, 3);
        }

        _match.Send();
        Assert.Equal((fate, isHeard), (Fates.In(Duel, Self), Fates.IsHeard(Duel)));
        Assert.Equal(DuelDecision.Distance, Fates.HowDecided(Duel));

        // He has read "Finish!" in the moment in which the last race cut the duel off.
        Self.PKShouldPlayArrive[Duel.id] = true;
        Assert.Equal(DuelDecision.Arrival, Fates.HowDecided(Duel));
    }

    /// <summary>Nobody arrives, and he has lost.</summary>
    [Theory]
    [InlineData(true, false, 1)]
    [InlineData(false, true, 1)] // he came to help
    [InlineData(false, false, 0)] // his mate's alone
    public void The_end_of_a_duel_is_told_once_to_who_was_in_it(bool isFromStart, bool joins, int times)
    {
        int told = 0;
        Kernel.Event.AddListener(GameplayEvent.SHOW_TEAMPK_OVER, (_, _) => told++);
        _duel.SourcePlayers[0].Uid = isFromStart ? DeskMatch.Self : Mate;
        _match.Send();
        _match.Controller.ViewManager.Start();
        _match.Controller.ViewManager.SetCanSyncView(true);
        _match.Controller.ViewManager.OnUpdate(0.02f);
        if (joins)
        {
            _duel.SourcePlayers.Add(new PKPlayer { Uid = DeskMatch.Self, Team = 1, Index = 1, IsJoin = true });
            _match.Send();
        }

        _duel.State = (int)PkState.PkStateOver;
        _duel.WinTeamList.Add(2);
        _match.Send();
        _match.Announce();
        for (int i = 0; i < 5; i++)
        {
            _match.Controller.ViewManager.OnUpdate(0.02f);
        }

        Assert.Equal(times, told);
    }

    [Fact]
    public void Who_is_out_has_the_place_of_his_team_once_that_is_known()
    {
        PutOut(DeskMatch.Self, 3);
        _match.Send();
        Assert.Equal((0, 3), (Fates.PlaceOf(Self), Fates.Places));

        PutOut(Mate, 2);
        _match.Common.Players[0].Rank = 2;
        _match.Send();
        Assert.Equal(2, Fates.PlaceOf(Self));
    }

    [Fact]
    public void Who_was_brought_back_and_loses_a_duel_is_not_lost_in_the_storm_again()
    {
        Kernel.Event.Invoke(EventName.SHOW_BROADCAST_OUT_BY_CIRCLE, DeskMatch.Self);
        Kernel.Event.Invoke(EventName.SHOW_BROADCAST_REVIVE, Mate, DeskMatch.Self);
        _duel.State = (int)PkState.PkStateOver;
        _duel.WinTeamList.Add(2);
        PutOut(DeskMatch.Self, 3);
        _match.Send();
        Assert.Equal(Fate.OutByDuel, Fates.Of(Self));
    }

    private void PutOut(int uid, int rank)
    {
        Player player = _match.Common.Players.First(player => player.Uid == uid);
        player.AliveState = (int)AliveState.AliveStateEliminated;
        player.CharacterState = (int)CharacterState.CharacterStateEliminated;
        player.Rank = rank;
    }
}
