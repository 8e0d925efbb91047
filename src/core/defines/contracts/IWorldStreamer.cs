using System.Numerics;
using Tovan.CoreDefines.Enums;
using Tovan.Engine;

namespace Tovan.CoreDefines.Interfaces;

/// <summary>Loads the world in square zones around the player's car, one streamer for each kind of content.</summary>
/// <remarks>A stream id that is not registered is no error: the call does nothing.</remarks>
public interface IWorldStreamer
{
    /// <summary>Returns the new stream id. Nothing is loaded until there is a centre, or a preload.</summary>
    /// <param name="zoneSize">Metres.</param>
    /// <param name="loadingRadius">Zones around the centre's that are loaded.</param>
    /// <param name="unloadingRadius">Zones around the centre's that stay loaded.</param>
    /// <param name="assetNameFormat">{0} is the zone's column, {1} its row.</param>
    /// <param name="assetResFormat">Makes a template's location from what zone files name.</param>
    /// <param name="category">Of the loads: higher ones go first.</param>
    /// <param name="updateInterval">Seconds between looks at where the centre is.</param>
    int AddStreamer(
        EStreamer streamerType,
        int zoneSize,
        int loadingRadius,
        int unloadingRadius,
        string assetPathPrefix,
        string assetNameFormat,
        string assetResFormat,
        uint category,
        float updateInterval,
        float destroyDelayS,
        Transform? center,
        string name);

    void RemoveStreamer(int streamId);

    void RemoveAllStreamers();

    void SetStreamerCenterTransform(int streamId, Transform? center);

    /// <summary>A resident zone stays loaded wherever the centre is.</summary>
    void SetStreamerZoneResident(int streamId, Vector3 pos, bool isResident);

    /// <summary>The zones around a satellite are loaded as well.</summary>
    void AddStreamerSatelliteTransform(int streamId, Transform satellite);

    void AddStreamerSatelliteTransformForAll(Transform satellite);

    void RemoveStreamerSatelliteTransform(int streamId, Transform satellite);

    void RemoveStreamerSatelliteTransformForAll(Transform satellite);

    void SetCenterTransformOfAllStreamers(Transform? center);

    /// <summary>Metres along x and z, for the streamers that are added from now on.</summary>
    void SetWorldSize((int X, int Z) size);

    /// <summary>Ends with the zone at this place loaded and those around it on their way.</summary>
    GameTask PreloadOnPosition(int streamId, Vector3 pos);

    GameTask PreloadOnPositionOffAllStreamers(Vector3 pos);
}
