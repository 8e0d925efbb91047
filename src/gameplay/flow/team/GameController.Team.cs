namespace Tovan.Vantorra.GamePlay.Team;

/// <summary>Teams against each other: duels that friends may join, and drivers who are bought back.</summary>
public sealed class GameController : GameBaseController
{
    protected override (GamePlay.DataManager Data, GamePlay.ViewManager Views, GamePlay.PlayManager Play) MakeManagers() =>
        (new DataManager(), new ViewManager(), new PlayManager());

    protected override IEnumerable<(string Name, BaseState State)> MakeStates() => BattleStates.Make(running: new StateRunning());
}
