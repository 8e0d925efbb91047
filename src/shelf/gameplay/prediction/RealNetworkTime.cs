using Tovan.Core.Utils;
using Tovan.Engine;
using Tovan.Vantorra.GamePlay.Common;

namespace Tovan.Vantorra.GamePlay;

/// <summary>The match server's clock in seconds since the match began, read once a frame.</summary>
public sealed class RealNetworkTime
{
    private long _lastUpdated = -1;
    private double _latestTime;

    public double Time => LatestTime;

    public double LatestTime
    {
        get
        {
            if (_lastUpdated != Clock.FrameNumber)
            {
                _lastUpdated = Clock.FrameNumber;
                _latestTime = (TimeUtil.GetServerTimestamp() - DataUtils.GameStartTimestamp) / 1000.0;
            }

            return _latestTime;
        }
    }
}
