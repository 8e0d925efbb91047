using Tovan.Engine;
using Tovan.Protocol;

namespace Tovan.Vantorra.Network;

/// <summary>Keeps the game's clock in step with the match server's.</summary>
public sealed class ConnectPingService : ConnectBaseService
{
    private const float IntervalSeconds = 3;

    private float _secondsSinceLast;

    public override void OnOpen() => _secondsSinceLast = 0;

    public override void OnUpdate(float dt)
    {
        if (!Connection.IsConnected())
        {
            return;
        }

        _secondsSinceLast += dt;
        if (_secondsSinceLast > IntervalSeconds)
        {
            _secondsSinceLast = 0;
            RequestServerPing();
        }
    }

    public void RequestServerPing()
    {
        double sentAt = Clock.RealTime;
        Connection.Ask(MatchOperations.ServerPing, new() { Milliseconds = Connection.GetServerTimestamp() }, reply =>
        {
            if (reply is { Success: true, Message: { } pong })
            {
                Connection.CalcServerTimestamp(sentAt, pong.Milliseconds);
            }
        });
    }
}
