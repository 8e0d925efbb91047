/*
 * Overrides the base's factory methods so that the player himself, his duel, the duels of others
 * and the final duel get this mode's views, while the rest use their declared return types.
 */
namespace Tovan.Vantorra.GamePlay.Solo;

/// <summary>The views of a match in which everybody drives for himself.</summary>
public sealed class ViewManager : BattleViewManager
{
    protected override GamePlay.SelfPlayerView MakeSelf() => new SelfPlayerView();

    protected override AIPlayerView MakeComputerDriver() => new();

    protected override OtherPlayerView MakeOther() => new();

    protected override GamePlay.DuelViewSelf MakeOwnDuel() => new DuelViewSelf();

    protected override GamePlay.DuelViewOther MakeDuel() => new DuelViewOther();

    protected override GamePlay.FinalDuelView MakeFinalDuel() => new FinalDuelView();
}
