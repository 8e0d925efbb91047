namespace Tovan.Vantorra.GamePlay.Team;

/// <summary>The views of a match of teams.</summary>
public sealed class ViewManager : BattleViewManager
{
    protected override GamePlay.SelfPlayerView MakeSelf() => new SelfPlayerView();

    protected override GamePlay.AIPlayerView MakeComputerDriver() => new AIPlayerView();

    protected override OtherPlayerView MakeOther() => new();

    protected override GamePlay.DuelViewSelf MakeOwnDuel() => new DuelViewSelf();

    protected override GamePlay.DuelViewOther MakeDuel() => new DuelViewOther();

    protected override GamePlay.FinalDuelView MakeFinalDuel() => new FinalDuelView();
}
