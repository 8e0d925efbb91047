/*
 * Defines the turn for AttitudeRig by the Z angle: Press sends the A key, and the car counts as
 * turned beyond 180 degrees.
 */
using System.Numerics;

namespace Tovan.Vantorra.Car;

/// <summary>From level onto a side and on.</summary>
public abstract class TurnRig<TControl, TOther> : AttitudeRig<TControl, TOther> where TControl : AirAttitude where TOther : AirAttitude
{
    protected override bool IsTurned(Vector3 degrees) => degrees.Z > 180;

    protected override float AngleOf(Vector3 degrees) => degrees.Z;

    protected override void Press(TControl control) => control.AKeyCodeDown();
}
