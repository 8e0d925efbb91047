using System.Numerics;
using Tovan.Engine;

namespace Tovan.Vantorra.Car;

/// <summary>One way to place a camera beside the road.</summary>
[ContentRecord]
public sealed class CameraMovieDataArray
{
    public Vector3 defaultOffset;

    /// <summary>Metres from the ground to the camera.</summary>
    public float groundUpDis;

    /// <summary>Degrees from one tried place to the next; 0 looks for no ground.</summary>
    public float findGroundPointLeftRightAngle;
}
