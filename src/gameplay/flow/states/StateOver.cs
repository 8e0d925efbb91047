using Tovan.Core.Utils;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Tovan.Vantorra.GamePlay;

/// <summary>The places are given. The mode shows them, then the match lets go of the client.</summary>
public abstract class StateOver : BaseState
{
    private bool _isEnding;

    public override void DoStateEnter(int lastState, int curState, long endTimestamp)
    {
        base.DoStateEnter(lastState, curState, endTimestamp);
        Kernel.Event.Invoke(EventName.ON_GAME_STATE_OVER);

        // A changed end time enters the state again; the end is shown once.
        if (!_isEnding)
        {
            _isEnding = true;
            GameOver((endTimestamp - TimeUtil.GetServerTimestamp()) / 1000f);
        }
    }

    /// <param name="time">Seconds until the state ends; negative when it has ended.</param>
    protected abstract void GameOver(float time);
}
