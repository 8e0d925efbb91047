using Tovan.Engine;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Tovan.Vantorra.GamePlay;

/// <summary>The states of a battle as most modes have them.</summary>
internal static class BattleStates
{
    public static IEnumerable<(string, BaseState)> Make(StateLoading? loading = null, StateRunning? running = null, StateOver? over = null) =>
    [
        (GameStateName.StateLoading, loading ?? new Loading()),
        (GameStateName.StateWaiting, new Waiting()),
        (GameStateName.StateRunning, running ?? new Running()),
        (GameStateName.StateFinal, new Final()),
        (GameStateName.StateOver, over ?? new Over()),
    ];

    private sealed class Loading : StateLoading;

    private sealed class Waiting : StateWaiting;

    private sealed class Running : StateRunning;

    private sealed class Final : StateFinal;

    private sealed class Over : StateOver
    {
        protected override void GameOver(float time) => End(time).Forget();

        private async GameTask End(float time)
        {
            CancellationToken exit = play.ExitToken;
            await ((BattlePlayManager)play).EndMatch();
            await GameTask.DelayReal(time, exit);
            _controller.GameOver();
        }
    }
}
