/*
 * Adds up frame time while connected and sends a ping when the interval is over. The reply's time
 * goes to the connection together with the moment of sending.
 */
using Tovan.Engine;
using Tovan.Protocol;

namespace Tovan.Vantorra.Network;

/// <summary>Keeps the game's clock in step with the match server's.</summary>
public sealed class ConnectPingService : ConnectBaseService
{
    private float _intervalSeconds = 3;
    private float _secondsSinceLast;

    /// <param name="interval">Seconds from one ping to the next.</param>
    public void SetPingData(int interval) => _intervalSeconds = interval;

    public override void OnOpen() => _secondsSinceLast = 0;

    public override void OnUpdate(float dt)
    {
        if (!Connection.IsConnected())
        {
            return;
        }

        _secondsSinceLast += dt;
        // The interval must be exceeded, not just reached: with 3 seconds and frames of 1, the
        // fourth frame sends.
        if (_secondsSinceLast > _intervalSeconds)
        {
            _secondsSinceLast = 0;
            RequestServerPing();
        }
    }

    public void RequestServerPing()
    {
        // Each request captures its own moment, so overlapping pings do not mix up their times.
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
