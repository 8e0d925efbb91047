namespace Tovan.Vantorra.GamePlay.Solo;

/// <summary>Each against each, until the storm and one last race have left a winner.</summary>
public sealed class GameController : GameBaseController
{
    protected override (GamePlay.DataManager Data, GamePlay.ViewManager Views, GamePlay.PlayManager Play) MakeManagers() =>
        (new DataManager(), new ViewManager(), new PlayManager());

    protected override IEnumerable<(string Name, BaseState State)> MakeStates() => BattleStates.Make();
}
