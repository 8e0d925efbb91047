using Tovan.Engine;
using Tovan.Vantorra.LogicDefines.Interfaces;

namespace Tovan.Vantorra.GamePlay.FreeRoam;

/// <summary>The server closes this world. The player gets back to the hall when the time is over, or at once if it was over before he heard.</summary>
public class StateOver : GamePlay.StateOver
{
    protected override void GameOver(float time) => Leave(time).Forget();

    private async GameTask Leave(float time)
    {
        await GameTask.DelayReal(MathF.Max(0, time), play.ExitToken);
        _controller.GameOver();
        Kernel.Inst.GetModule<IGamePlay>()?.RequestExitGame();
    }
}
