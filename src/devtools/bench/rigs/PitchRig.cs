using System.Numerics;

namespace Tovan.Vantorra.Car;

/// <summary>From the nose straight up until it has passed level.</summary>
public abstract class PitchRig<TControl, TOther> : AttitudeRig<TControl, TOther> where TControl : AirAttitude where TOther : AirAttitude
{
    protected PitchRig() => eulerAngles = new(270, 0, 0);

    protected override bool IsTurned(Vector3 degrees) => degrees.X < eulerAngles.X;

    protected override float AngleOf(Vector3 degrees) => degrees.X;
}
