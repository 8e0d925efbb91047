using System.Numerics;
using Tovan.Vantorra.Car;

namespace Vantorra.Logic.Tutorial;

/// <summary>One physics step of a recorded drive: what the driver did, and where it took the car.</summary>
public struct SampleCarInput : ICarControl
{
    public float Acceleration { get; set; }

    public float BrakeReverse { get; set; }

    public float Vertical { get; set; }

    public float Horizontal { get; set; }

    public float InputVertical { get; set; }

    public float InputHorizontal { get; set; }

    public float Pitch { get; set; }

    public bool HandBrake { get; set; }

    public bool Boost { get; set; }

    public Vector3 velocity { get; set; }

    public Vector3 angularVelocity { get; set; }

    public Vector3 position { get; set; }

    public Quaternion rotation { get; set; }
}
