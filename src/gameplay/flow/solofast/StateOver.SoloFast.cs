using Tovan.Engine;
using Tovan.Vantorra.LogicDefines.Interfaces;

namespace Tovan.Vantorra.GamePlay.SoloFast;

/// <summary>The match ends on time, whether a result was shown or not.</summary>
public sealed class StateOver : GamePlay.StateOver
{
    protected override void GameOver(float time) => End(time).Forget();

    private async GameTask End(float time)
    {
        BattlePlayManager match = (BattlePlayManager)play;
        if (match.IsPlayOver)
        {
            // Who is out may have left his result to watch the others.
            match.EndMatch().Forget();
        }

        await GameTask.DelayReal(time, play.ExitToken);
        _controller.GameOver();
        if (!match.IsPlayOver)
        {
            // Nobody has reached the goal, so there is no result with a way back on it.
            Kernel.Inst.GetModule<IGamePlay>()?.RequestExitGame();
        }
    }
}
