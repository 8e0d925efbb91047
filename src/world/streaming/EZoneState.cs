namespace Tovan.WorldStreamer;

/// <summary>Where a zone is between not there and there.</summary>
public enum EZoneState
{
    Idle = 0,
    WaitingToLoad = 1,
    Loading = 2,
    Loaded = 3,

    /// <summary>Still there, in case the car turns back.</summary>
    WaitingToDestroy = 4,
}
