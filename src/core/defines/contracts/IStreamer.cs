using System.Numerics;
using Tovan.Engine;

namespace Tovan.CoreDefines.Interfaces;

/// <summary>One kind of the world's content, loaded in square zones.</summary>
public interface IStreamer
{
    int StreamId { get; }

    /// <summary>Once a frame.</summary>
    void OnUpdate();

    void OnDestroy();

    void SetCenterTransform(Transform? center);

    void SetResidentZone(int row, int col);

    (int Col, int Row) SetResidentZone(Vector3 pos);

    void ResetResidentZone(int row, int col);

    void ResetResidentZone(Vector3 pos);

    void AddSatelliteTransform(Transform satellite);

    void RemoveSatelliteTransform(Transform satellite);

    GameTask PreloadOnPosition(Vector3 pos);
}
