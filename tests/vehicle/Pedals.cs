namespace Tovan.Vantorra.Car.Tests;

/// <summary>A driver who does what the test says.</summary>
public sealed class Pedals : ICarControl
{
    public float Acceleration { get; set; }

    public float BrakeReverse { get; set; }

    public float Vertical => Acceleration - BrakeReverse;

    public float Horizontal { get; set; }

    public float InputVertical => Vertical;

    public float InputHorizontal => Horizontal;

    public float Pitch => 0;

    public bool HandBrake { get; set; }

    public bool Boost { get; set; }
}
