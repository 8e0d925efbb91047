using Tovan.Engine;

namespace Tovan.Vantorra.GamePlay.SoloFast;

/// <summary>The match ends on time, whether its result has been read or not.</summary>
public sealed class StateOver : GamePlay.StateOver
{
    protected override void GameOver(float time) => End(time).Forget();

    private async GameTask End(float time)
    {
        // Also where nobody has reached the goal: then the distances to it have decided. Who was out may have left his result to watch the others.
        ((BattlePlayManager)play).EndMatch().Forget();
        await GameTask.DelayReal(time, play.ExitToken);
        _controller.GameOver();
    }
}
