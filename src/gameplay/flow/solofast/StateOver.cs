using Tovan.Engine;
using Tovan.Vantorra.LogicDefines.Interfaces;

namespace Tovan.Vantorra.GamePlay.SoloFast;

/// <summary>The match ends on time, whether a result was shown or not.</summary>
public sealed class StateOver : GamePlay.StateOver
{
    protected override void GameOver(float time) => End(time).Forget();

    private async GameTask End(float time)
    {
        await GameTask.DelayReal(time, play.ExitToken);
        _controller.GameOver();
        if (play is BattlePlayManager { IsPlayOver: false })
        {
            // Nobody has reached the goal, so there is no result with a way back on it.
            Kernel.Inst.GetModule<IGamePlay>()?.RequestExitGame();
        }
    }
}
