using Tovan.Core.Utils;
using Tovan.Engine;

namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>How fast a download runs, as a text that changes at most once a second.</summary>
internal sealed class DownloadSpeed
{
    private const double SecondsBetweenUpdates = 1;

    private double _sampledAt = -1;
    private ulong _sampledBytes;
    private string _text = "";

    /// <summary>Empty until two samples tell a speed.</summary>
    public string Update(ulong bytes)
    {
        double seconds = Clock.RealTime - _sampledAt;
        if (_sampledAt >= 0 && (seconds <= 0 || (seconds < SecondsBetweenUpdates && _text != "")))
        {
            return _text;
        }

        if (_sampledAt >= 0)
        {
            ulong more = bytes > _sampledBytes ? bytes - _sampledBytes : 0;
            _text = FileUtils.ConvertUlongToFileize((ulong)(more / seconds), 2, -1).Text + "/s";
        }

        (_sampledAt, _sampledBytes) = (Clock.RealTime, bytes);
        return _text;
    }
}
