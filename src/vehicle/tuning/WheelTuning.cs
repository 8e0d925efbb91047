/*
 * Turns a player's settings for one wheel into a radius, spring travel, place, camber and visible
 * size. The constructor clamps each setting through the model's WheelTuningLimit, and the other
 * methods write the results to the physics wheel, the visible wheel or its parent. Sizes and
 * places start from the untuned WheelConfig and not from the current values, so applying the same
 * tuning twice does not add up.
 */
using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Maths;
using Tovan.Engine.Physics;

namespace Tovan.Vantorra.Car;

/// <summary>A player's tuning of one wheel, kept within what the model allows and measured from its untuned place.</summary>
internal readonly struct WheelTuning
{
    /// <summary>
    /// Held by reference: radius, travel and view scale are read from it at each call, while place
    /// and turn are fixed in the constructor.
    /// </summary>
    private readonly WheelsConfig.WheelConfig _untuned;
    private readonly float _rim;
    private readonly float _width;
    private readonly float _suspension;
    private readonly Vector3 _position;
    private readonly Quaternion _rotation;

    public WheelTuning(CarParameter parameter, WheelsConfig.WheelConfig untuned, WheelModify modify)
    {
        WheelTuningLimit limit = parameter.wheelTuningLimit;
        _untuned = untuned;
        _rim = limit.rimSize.Clamp(modify.RimSize);
        _width = limit.wheelWidth.Clamp(modify.WheelWidth);
        _suspension = limit.suspension.Clamp(modify.Suspension);
        // Outward is +X on one side and -X on the other, so track and camber change sign with it:
        // X = -0.8 with 0.1 of track gives -0.9. An X of 0 counts as positive.
        float side = untuned.Position.X >= 0 ? 1 : -1;
        _position = untuned.Position + new Vector3(side * limit.trackWidth.Clamp(modify.TrackWidth), 0, 0);
        _rotation = Rotations.AngleAxis(side * limit.wheelCamber.Clamp(modify.WheelCamber), Vector3.UnitZ);
    }

    /// <summary>
    /// Width stretches X alone. A rim share of 0.2 gives 1.2 on Y and Z, the factor that ApplyTo
    /// uses for the tyre's radius.
    /// </summary>
    private Vector3 ViewScale => _untuned.ViewScale * new Vector3(1 + _width, 1 + _rim, 1 + _rim);

    public void ApplyTo(Transform wheel, WheelCollider tyre)
    {
        tyre.Radius = (1 + _rim) * _untuned.WheelCollider.Radius;
        wheel.LocalPosition = _position;
        wheel.LocalRotation = _rotation;
        tyre.SuspensionDistance = _untuned.WheelCollider.SuspensionDistance + _suspension;
    }

    public void ApplyTo(Wheel wheel)
    {
        wheel.SetMoveableInitialPos(_position);
        ApplyTo(wheel.Transform, wheel.TyreCollider);
    }

    /// <summary>The size of what is seen; a mirrored hub stays mirrored.</summary>
    public void Scale(Transform? view, Transform? hub)
    {
        if (view)
        {
            view.LocalScale = ViewScale;
        }

        if (hub)
        {
            Vector3 now = hub.LocalScale;
            // Only the signs of the present scale are kept, so repeated calls do not compound; an
            // axis at 0 stays 0.
            hub.LocalScale = ViewScale * new Vector3(MathF.Sign(now.X), MathF.Sign(now.Y), MathF.Sign(now.Z));
        }
    }

    /// <summary>The object above the wheel that is seen takes track and camber.</summary>
    public void Place(Transform? view)
    {
        if (view && view.Parent is { } pivot)
        {
            pivot.LocalPosition = _position;
            pivot.LocalRotation = _rotation;
        }
    }
}
