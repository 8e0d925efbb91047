/*
 * Asks to join the match after each successful bind and repeats the request when no reply comes.
 * OnBind refills the retries, RequestEnterGame spends them, and Retry waits before asking again.
 */
using Tovan.Engine;
using Tovan.Protocol;

namespace Tovan.Vantorra.Network;

/// <summary>Enters the match each time the server knows who is there.</summary>
public sealed class ConnectGameService : ConnectBaseService
{
    private const double RetryDelaySeconds = 0.1;

    private int _enterGameRetryCount;
    private int _binds;

    public override void OnBind(bool succ)
    {
        if (succ)
        {
            _binds++;
            _enterGameRetryCount = NetworkConst.EnterGameRetryCount;
            RequestEnterGame();
        }
    }

    public void RequestEnterGame() => Connection.Ask(MatchOperations.JoinGame, new(), reply =>
    {
        // A refusal counts as an answer: it is reported as false and not retried.
        if (reply.Code != ReplyCodes.TimedOut)
        {
            Actions.OnEnterGame?.Invoke(reply.Success);
        }
        else if (Connection.IsConnected() && _enterGameRetryCount-- > 0)
        {
            Retry().Forget();
        }
    });

    private async GameTask Retry()
    {
        // Kept from before the wait: if another bind comes meanwhile, the numbers differ and this
        // retry gives way.
        int bind = _binds;
        await GameTask.DelayReal(RetryDelaySeconds);

        // Each new bind enters by itself.
        if (bind == _binds && Connection.IsConnected())
        {
            RequestEnterGame();
        }
    }
}
