/*
 * Keeps a camera standing at one point by the road and turns it towards the car on each call. Film
 * holds the stand in _moviePoint until CutCamera clears it or, for a mobile camera, the car is too
 * far off. It then has ChooseEntry pick a setting, and FindStand goes round the car, asking
 * FindGroundPoint at each place for ground with a clear view.
 */
using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Maths;
using Tovan.Engine.Physics;

namespace Tovan.Vantorra.Car;

/// <content>The view from beside the road.</content>
public sealed partial class CarCameraPoses
{
    private Vector3? _moviePoint;
    private int _movieIndex = -1;

    private (Vector3 Position, Quaternion Rotation)? Film(CameraData_Movie settings, Transform place, Vector3 centreOffset, Action? cutCamera)
    {
        if (!_car)
        {
            return null;
        }

        Vector3 car = _car.Position;
        if (_moviePoint is not { } point || (settings.isMobileCamera && Vector3.Distance(point, car) > settings.canMobileCameraToCarDisMax))
        {
            if (settings.data.Length == 0)
            {
                return null;
            }

            CameraMovieDataArray chosen = ChooseEntry(settings.data);
            cutCamera?.Invoke();
            // _moviePoint still holds the old stand here, and FindStand reads it to pick its side,
            // so the new one may be stored only afterwards. Without ground the car's own position
            // is the base.
            point = FindStand(settings, chosen, (chosen.defaultOffset + place.LocalPosition).Length()) ?? car;
            point += (Vector3.UnitY * chosen.groundUpDis) + _car.TransformDirection(centreOffset);
            _moviePoint = point;
        }

        return (point, ArtTool.LookAt_Z(point, car) ?? Quaternion.Identity);
    }

    private CameraMovieDataArray ChooseEntry(CameraMovieDataArray[] entries)
    {
        int index = RandomSource.Shared.Range(0, entries.Length);
        // With 3 entries and entry 1 drawn twice running, adding 1 or 2 and wrapping gives 2 or 0,
        // never 1 again.
        if (index == _movieIndex && entries.Length > 1)
        {
            // Any other one, each as likely as the next.
            index = (index + RandomSource.Shared.Range(1, entries.Length)) % entries.Length;
        }

        _movieIndex = index;
        return entries[index];
    }

    /// <summary>Tries places in a circle about the car, the first one a little off its way.</summary>
    private Vector3? FindStand(CameraData_Movie settings, CameraMovieDataArray entry, float radius)
    {
        // SPEED: a tiny step would cast thousands of rays in one frame.
        const float FinestStep = 5;
        float step = entry.findGroundPointLeftRightAngle;
        if (step <= 0)
        {
            return null;
        }

        step = MathF.Max(step, FinestStep);
        Vector3 velocity = Vectors.Flat(Movie_RB_Velocity);
        Vector3 ahead = velocity == Vector3.Zero ? Vectors.Flat(_car!.Forward) : velocity;
        // When the car backs up, its left lies to the right of its travel, so the side is flipped.
        // With no old stand, the left counts as false.
        bool isBackward = _car!.InverseTransformDirection(Movie_RB_Velocity).Z < 0;
        bool wasOnTheLeft = _moviePoint is { } old && _car.InverseTransformPoint(old).X < 0;
        bool isCounterClockwise = wasOnTheLeft != isBackward;
        // The division drops a remainder, so the loop runs one step further: at 50 degrees this is
        // 7, and the eighth try, at 400, closes the circle.
        int steps = (int)(360 / step);
        for (int i = 1; i <= steps + 1; i++)
        {
            Vector3 candidate = ArtTool.FindCirclePoint(Vector3.UnitY, ahead, radius, _car.Position, step * i, isCounterClockwise);
            if (FindGroundPoint(candidate, settings.groundHigherThanCarDisMax, 5) is { } ground)
            {
                return ground;
            }
        }

        return null;
    }

    /// <summary>Ground below a point, or higher up, from which the car is in plain sight.</summary>
    private Vector3? FindGroundPoint(Vector3 point, float groundUpDisMax, float onceUpDis)
    {
        float once = onceUpDis > 0 ? onceUpDis : 5;
        Vector3 car = _car!.Position + Vector3.UnitY;
        // Rising 5 m at a time up to 12 m gives 3 here, so the heights tried are 0, 5, 10 and,
        // capped, 12.
        int steps = (int)(groundUpDisMax / once) + 1;
        for (int i = 0; i <= steps; i++)
        {
            Vector3 above = point + (Vector3.UnitY * (i == steps ? groundUpDisMax : once * i));

            // Both ways: a ray does not meet what it starts in.
            if (PhysicsWorld.Raycast(above, -Vector3.UnitY, out RayHit ground, float.PositiveInfinity, s_solidMask)
                && !PhysicsWorld.Linecast(above, car, out _, s_solidMask)
                && !PhysicsWorld.Linecast(car, above, out _, s_solidMask))
            {
                return ground.Point;
            }
        }

        return null;
    }
}
