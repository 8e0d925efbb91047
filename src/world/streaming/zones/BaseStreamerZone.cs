using Tovan.CoreDefines.Interfaces;
using Tovan.Engine;
using Tovan.PerformanceMoniter;

namespace Tovan.WorldStreamer;

/// <summary>One square of one kind of content.</summary>
public abstract class BaseStreamerZone
{
    /// <summary>In the streamer's grid.</summary>
    public (int Col, int Row) Pos { get; set; }

    public EZoneState State { get; set; }

    /// <summary>The car may be there soon, or has come in one leap: it does not wait for others.</summary>
    public bool IsUrgent { get; set; }

    /// <summary>Real time from which on a zone that waits to be destroyed may go.</summary>
    public double UnloadTimeS { get; set; }

    /// <summary>Real time until which the zone stays, however far the car is.</summary>
    public double ProtectTimeS { get; set; }

    public abstract bool IsLoaded { get; }

    /// <summary>Starts to load; the callback comes when all is there.</summary>
    public abstract void Load(
        string assetFullPath, string assetResPathFormat, uint category, IPerformanceManager performanceManager, Action loadCompletedCallBack, Transform parent);

    /// <summary>Loads everything before it returns.</summary>
    public abstract void Preload(string assetFullPath, string assetResPathFormat, IAssetsManager assetsManager, Transform parent, bool worldPositionStays);

    public abstract void CancelLoad();

    public abstract void DestoryLoaded();
}
