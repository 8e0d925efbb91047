using Tovan.Vantorra.LogicDefines.Consts;

namespace Tovan.Vantorra.GamePlay.FreeRoam;

/// <summary>No winner, no storm. The match never leaves its first state.</summary>
public class GameController : GameBaseController
{
    protected override (GamePlay.DataManager Data, GamePlay.ViewManager Views, GamePlay.PlayManager Play) MakeManagers() =>
        (new DataManager(), new ViewManager(), new PlayManager());

    protected override IEnumerable<(string Name, BaseState State)> MakeStates() => [(GameStateName.StateLoading, new StateLoading())];
}
