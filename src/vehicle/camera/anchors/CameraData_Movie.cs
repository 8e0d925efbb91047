using Tovan.Engine;

namespace Tovan.Vantorra.Car;

/// <summary>A camera that stands beside the road and looks after the car.</summary>
[ContentRecord]
public sealed class CameraData_Movie : CameraData
{
    /// <summary>It finds another place once the car has gone too far.</summary>
    public bool isMobileCamera;

    public CameraMovieDataArray[] data = [];

    /// <summary>Metres.</summary>
    public float canMobileCameraToCarDisMax;

    /// <summary>Metres above the car at which ground still counts.</summary>
    public float groundHigherThanCarDisMax = 20;
}
