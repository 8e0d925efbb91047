using Tovan.Engine.Maths;

namespace Tovan.Vantorra.Car;

/// <summary>Whoever drives a car: a player, a computer driver, a recording. The car reads it in every physics step.</summary>
public interface ICarControl
{
    /// <summary>Throttle, 0 to 1.</summary>
    float Acceleration { get; }

    /// <summary>Brake, and in reverse gear the throttle, 0 to 1.</summary>
    float BrakeReverse { get; }

    float Vertical { get; }

    /// <summary>Steering, -1 to 1, negative to the left.</summary>
    float Horizontal { get; }

    /// <summary>As the device gave it.</summary>
    float InputVertical { get; }

    /// <summary>As the device gave it.</summary>
    float InputHorizontal { get; }

    float Pitch { get; }

    bool HandBrake { get; }

    bool Boost { get; }

    /// <summary>Whether anything at all is pressed.</summary>
    bool HasInput() =>
        Acceleration != 0 || BrakeReverse != 0 || Vertical != 0 || Horizontal != 0 || InputVertical != 0 || InputHorizontal != 0 || Pitch != 0
        || HandBrake || Boost;

    static bool Same(ICarControl a, ICarControl b) =>
        MathEx.NearlyEqual(a.Acceleration, b.Acceleration) && MathEx.NearlyEqual(a.BrakeReverse, b.BrakeReverse)
        && MathEx.NearlyEqual(a.Vertical, b.Vertical) && MathEx.NearlyEqual(a.Horizontal, b.Horizontal)
        && MathEx.NearlyEqual(a.InputVertical, b.InputVertical) && MathEx.NearlyEqual(a.InputHorizontal, b.InputHorizontal)
        && MathEx.NearlyEqual(a.Pitch, b.Pitch) && a.HandBrake == b.HandBrake && a.Boost == b.Boost;
}
