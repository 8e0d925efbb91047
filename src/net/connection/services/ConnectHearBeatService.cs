using Tovan.Engine;
using Tovan.Protocol;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Tovan.Vantorra.Network;

/// <summary>Asks the server now and then whether it is there, and reconnects when it has been silent too often.</summary>
public sealed class ConnectHearBeatService : ConnectBaseService
{
    private float _intervalSeconds = 5;
    private int _allowedSilence = 3;
    private int _unansweredCount;
    private float _secondsSinceLast;

    /// <param name="interval">Seconds from one heartbeat to the next.</param>
    /// <param name="breakCount">How many may stay unanswered before the connection is given up.</param>
    public void SetHearBeatData(int interval, int breakCount)
    {
        _intervalSeconds = interval;
        _allowedSilence = breakCount;
    }

    public override void OnOpen() => _unansweredCount = 0;

    public override void OnUpdate(float dt)
    {
        if (!Connection.IsConnected())
        {
            return;
        }

        _secondsSinceLast += dt;
        if (_secondsSinceLast <= _intervalSeconds)
        {
            return;
        }

        _secondsSinceLast = 0;
        if (_unansweredCount > _allowedSilence)
        {
            Connection.StartReconnect();
        }
        else
        {
            _unansweredCount++;
            RequestHeartBeat();
        }
    }

    public void RequestHeartBeat()
    {
        double sentAt = Clock.RealTime;
        Connection.Ask(SessionOperations.Heartbeat, new(), reply =>
        {
            long milliseconds = (long)((Clock.RealTime - sentAt) * 1000);
            Actions.OnHeartBeat?.Invoke(milliseconds);
            if (reply.Success)
            {
                _unansweredCount--;
                Kernel.Event.Invoke(EventName.PING_TIME_UPDATE, milliseconds);
            }
        });
    }
}
