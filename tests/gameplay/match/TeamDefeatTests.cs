using Tovan.CoreDefines.Interfaces;
using Tovan.Engine;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.LogicDefines.Enums;
using VantorraV2;

namespace Tovan.Vantorra.GamePlay.Tests.Match;

/// <summary>What a driver sees once he is out of a match of teams.</summary>
public sealed class TeamDefeatTests : FreshWorld
{
    [Fact]
    public void Who_is_out_gets_the_result_when_his_last_mate_is_out_even_if_that_was_a_computer_driver()
    {
        StandIn screens = StandIn.For<IUIManager>();
        Kernel.Inst.RegisterModule(screens).RunAsync().Forget();
        using DeskMatch match = new(new Team.GameController());
        match.Common.GameMode = (int)GameMode.RankTeam2v2Game;
        match.Common.State = (int)GameState.Running;
        match.Common.Players.AddRange([DeskMatch.Driver(DeskMatch.Self, 1), DeskMatch.Driver(2, 1, index: 2), DeskMatch.Driver(3, 2)]);
        match.Send();
        match.Controller.ViewManager.SetCanSyncView(true);

        PutOut(match, DeskMatch.Self);
        Assert.False(IsResultShown(screens));
        PutOut(match, 2);
        Assert.True(IsResultShown(screens));
    }

    private static void PutOut(DeskMatch match, int uid)
    {
        Player player = match.Common.Players.First(player => player.Uid == uid);
        player.AliveState = (int)AliveState.AliveStateEliminated;
        player.CharacterState = (int)CharacterState.CharacterStateEliminated;
        match.Send();
        match.Announce();
        FrameLoop.RunUntil(static () => false, 100, 0.1);
    }

    private static bool IsResultShown(StandIn screens) =>
        screens.Calls.Any(static call => call.Name == nameof(IUIManager.OpenPanel) && PanelName.GameTeamResultPanel.Equals(call.Arguments[0]));
}
