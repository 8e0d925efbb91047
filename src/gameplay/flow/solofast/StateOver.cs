using Tovan.Engine;

namespace Tovan.Vantorra.GamePlay.SoloFast;

/// <summary>The match ends on time, whether a result was shown or not.</summary>
public sealed class StateOver : GamePlay.StateOver
{
    protected override void GameOver(float time) => End(time).Forget();

    private async GameTask End(float time)
    {
        await GameTask.DelayReal(time, play.ExitToken);
        _controller.GameOver();
    }
}
