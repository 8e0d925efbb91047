namespace Tovan.Vantorra.GamePlay.SoloFast;

/// <summary>A single quick race with a short search for cars before it: solo without duels.</summary>
public sealed class GameController : GameBaseController
{
    protected override (GamePlay.DataManager Data, GamePlay.ViewManager Views, GamePlay.PlayManager Play) MakeManagers() =>
        (new Solo.DataManager(), new Solo.ViewManager(), new PlayManager());

    protected override IEnumerable<(string Name, BaseState State)> MakeStates() => BattleStates.Make(new StateLoading(), over: new StateOver());
}
