/*
 * Places a camera on a sphere about a centre near the car, in two ways that share their memory.
 * Trail eases the last offset towards the side opposite the car's velocity; Orbit turns a frozen
 * offset by the player's drag. Both store their result in _lastFollowOffset, so either goes on
 * from where the other left the view. LetOrbitGo has to run between two drags, or the second would
 * turn the offset frozen for the first. KeepAbove and Look finish the pose.
 */
using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Maths;
using Tovan.Engine.Physics;

namespace Tovan.Vantorra.Car;

/// <content>The view that trails the car's way on a sphere about it, above the ground.</content>
public sealed partial class CarCameraPoses
{
    /// <summary>Degrees a second, about the car. Whoever backs up has his way behind him at once; the view comes round to it calmly.</summary>
    private const float FastestSlide = 150;

    /// <summary>Degrees a second, each second: so it neither starts with a jerk.</summary>
    private const float SlideGain = 400;

    /// <summary>
    /// From the centre to the eye, in world axes, without the shaking. Null after a cut, which
    /// makes Trail take the wanted place at once.
    /// </summary>
    private Vector3? _lastFollowOffset;
    private float _slideSpeed;
    private Vector3 _lastCentreOffset;
    private Vector3? _lockedOffset;
    private Vector3 _lockedCentreOffset;
    private Vector2 _orbitAngle;

    /// <summary>Degrees.</summary>
    [Transient]
    public float ROZU_LastRollAngle { get; set; }

    private (Vector3 Position, Quaternion Rotation) Trail(CameraData_ROZU settings, float radius, Vector3 centreOffset, Vector2 turned, Quaternion lastTurn)
    {
        Vector3 velocity = ROZU_RB_Velocity;
        float lift = ArtTool.MappingValue(
            velocity.Length(), settings.ROZUCameraCenterAltitudeSpeed, settings.ROZUCameraCenterAltitudeMapping, new Vector2Bool(true, true));
        Vector3 centre = _car!.Position + (Vector3.UnitY * lift) + _car.TransformDirection(centreOffset);
        Vector3 wanted = KeepAbove(settings, centre, Vectors.Normalise(-velocity) * radius, radius);
        Vector3 offset = wanted;
        // An angle of 0 must not reach CalmPart, which divides by it.
        if (_lastFollowOffset is { } last && Vectors.Angle(last, wanted) != 0 && (wanted - last).IsO(0.001f) != Vector3.Zero)
        {
            float part = CalmPart(settings.ROZUCameraLerpRatio, Vectors.Angle(last, wanted), Clock.DeltaTime);
            offset = ArtTool.SLerp_FreeDir(last, wanted, part, radius, centre, _car.Right, isAllowBackBody: false) - centre;
        }

        // The arc between two places that clear the ground can still dip too low, so the result is
        // raised again.
        offset = KeepAbove(settings, centre, offset, radius);
        _lastFollowOffset = offset;
        _lastCentreOffset = centre - _car.Position;

        // The turn of the shaking is not remembered: it would add up.
        Vector3 eye = ArtTool.SphereOffsetAngle(centre, radius, centre + offset, turned, default, new Vector2(-60, 60));
        eye = centre + KeepAbove(settings, centre, eye - centre, radius);
        return (eye, Look(settings, eye, centreOffset) * lastTurn);
    }

    /// <summary>The share of the way that the view slides in this time.</summary>
    private float CalmPart(float rate, float degrees, float seconds)
    {
        // From rest, with 0.02 s, 90 degrees to go and a rate of 0.5, the share asks for about 0.9
        // degrees, but the gain allows only 8 degrees a second, so 0.16. The cap of 150 is reached
        // after 0.375 s at the earliest.
        float way = MathF.Min(Smoothing.Part(rate, seconds) * degrees, MathF.Min(FastestSlide, _slideSpeed + (SlideGain * seconds)) * seconds);
        // A frame of no length keeps the old speed, as 0 / 0 would spoil it for good.
        _slideSpeed = seconds > 0 ? way / seconds : _slideSpeed;
        return way / degrees;
    }

    private (Vector3 Position, Quaternion Rotation) Orbit(
        CameraData_ROZU settings, float radius, Vector3 last, Vector3 centreOffset, Vector2 angle, Vector2 rates)
    {
        if (_lockedOffset is null)
        {
            (_lockedOffset, _lockedCentreOffset) = (last, _lastCentreOffset);
        }

        // Unscaled, so the drag still turns the view while game time is slowed or stopped.
        float dt = Clock.UnscaledDeltaTime;
        _orbitAngle.X += (-angle.X - _orbitAngle.X) * (rates.X == 0 ? 1 : Smoothing.Part(rates.X, dt));
        _orbitAngle.Y += (angle.Y - _orbitAngle.Y) * (rates.Y == 0 ? 1 : Smoothing.Part(rates.Y, dt));
        Vector3 centre = _car!.Position + _lockedCentreOffset;
        // Turns the frozen offset by the whole angle, not the last result by a part, so nothing
        // adds up over the frames.
        Vector3 offset = ArtTool.SphereOffsetAngle(Vector3.Zero, radius, _lockedOffset.Value, _orbitAngle, Vector3.UnitZ);
        offset = KeepAbove(settings, centre, offset, radius);
        (_lastFollowOffset, _lastCentreOffset) = (offset, _lockedCentreOffset);
        return (centre + offset, Look(settings, centre + offset, centreOffset));
    }

    private void LetOrbitGo()
    {
        _lockedOffset = null;
        _lockedCentreOffset = default;
        _orbitAngle = default;
    }

    /// <summary>Raises a camera that is too near to the ground along its sphere.</summary>
    private static Vector3 KeepAbove(CameraData_ROZU settings, Vector3 centre, Vector3 offset, float radius)
    {
        Vector3 eye = centre + offset;
        // The ray is only as long as the least height, so a hit means too low: with 1 m wanted and
        // ground 0.4 m below, the eye is to rise by 0.6 m.
        return PhysicsWorld.Raycast(eye, -Vector3.UnitY, out RayHit hit, settings.ROZUCameraMinAltitude, s_solidMask)
            ? ArtTool.BallPointUp(radius, offset, settings.ROZUCameraMinAltitude - (eye.Y - hit.Point.Y))
            : offset;
    }

    /// <summary>Towards the car, leaning into its slide.</summary>
    private Quaternion Look(CameraData_ROZU settings, Vector3 eye, Vector3 centreOffset)
    {
        Vector3 target = _car!.Position + _car.TransformDirection(settings.ROZUCameraSightLineOffset + new Vector3(0, centreOffset.Y, 0));
        Quaternion look = ArtTool.LookAt_Z(eye, target) ?? Quaternion.Identity;
        ROZU_LastRollAngle += (WantedRoll(settings) - ROZU_LastRollAngle) * Smoothing.Part(settings.ROZUCameraRollLerp, Clock.DeltaTime);
        return ArtTool.AngleAxis(ROZU_LastRollAngle, Vector3.Transform(Vector3.UnitZ, look)) * look;
    }

    private float WantedRoll(CameraData_ROZU settings)
    {
        Vector3 velocity = ROZU_RB_Velocity;
        if (velocity.Length() * CarMotion.KPHMult < settings.ROZUCameraRollSpeedMin)
        {
            return 0;
        }

        Vector3 forward = _car!.Forward;
        float toTheRight = (forward.Z * velocity.X) - (forward.X * velocity.Z);
        float slide = Vectors.Angle(forward with { Y = forward.Y.IsO(0.1f) }, velocity);
        // Sliding backward is measured from the tail: 150 degrees becomes 30, which with a limit
        // of 30 leans by 10.
        slide = slide > 90 ? 180 - slide : slide;
        return (slide / 90 * settings.ROZUCameraRollAngleMax * toTheRight.Sgn()).IsO();
    }
}
