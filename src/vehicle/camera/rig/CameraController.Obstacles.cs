using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Maths;
using Tovan.Engine.Physics;

namespace Tovan.Vantorra.Car;

/// <content>Keeps the eye out of rocks, walls and sand.</content>
public partial class CameraController
{
    /// <summary>Per second towards the car, and back again.</summary>
    private const float PullInRate = 12;
    private const float LetOutRate = 2.5f;

    /// <summary>Metres. Poles and trunks pass through the picture; they only move an eye that is about to stand in one.</summary>
    private const float Slim = 1;
    private const float EyeRoom = 0.8f;

    /// <summary>Metres from the car's middle. Nearer than this the eye rises, or it would sit in the boot.</summary>
    private const float CloseBy = 3.6f;
    private const float RisePerMetre = 0.7f;

    /// <summary>Metres above the ground. A low wall hides the car from here on down while the pivots look over it.</summary>
    private const float LowestSeen = 0.6f;
    private const float Upright = 0.7f;
    private const float HalfCar = 1.5f;

    /// <summary>Metres: a wide lens shows the corners of its picture from this far beside the eye.</summary>
    private static readonly Vector2 s_halfEye = new(0.28f, 0.16f);

    private static readonly Vector2[] s_corners = [default, new(-1, -1), new(1, -1), new(-1, 1), new(1, 1)];

    /// <summary>Degrees beside the arm at which a corner begins to push the eye towards the car.</summary>
    private const float Foresight = 40;

    /// <summary>The share of them at which the eye has given way: it takes a moment.</summary>
    private const float Early = 0.25f;

    /// <summary>Directions that are looked into within them, on each side.</summary>
    private const int Looks = 6;

    /// <summary>The share of the arm by which a corner stands out.</summary>
    private const float Step = 0.08f;

    /// <summary>Layers that the camera doesn't look through.</summary>
    public int ObstacleMask = Layers.Mask("Ground", "Building", "EnvironmentItem");

    /// <summary>Metres that the camera stays in front of an obstacle.</summary>
    public float DistanceToObstacle = 0.2f;

    private static readonly int s_walls = Layers.Mask("Building");

    // SPEED: one buffer for all frames.
    private readonly RayHit[] _hits = new RayHit[8];
    private float _reach = 1;
    private float _raisedReach = 1;

    private void MoveArm(CameraPreset preset, float dt)
    {
        Vector3 arm = Arm;
        if (!preset.CheckObstacles)
        {
            _reach = 1;
            CameraParent.SetLocalPose(arm, _armRotation);
            return;
        }

        Vector3 shoulder = FindShoulder();
        (float free, float open) = FindRoom(shoulder, arm);
        free = MathF.Min(free, MathF.Min(Foresee(shoulder, arm), FindLowWall(arm)));
        _reach = Ease(_reach, free, open, dt);
        Vector3 place = Vector3.Lerp(shoulder, arm, _reach);
        float rise = (CloseBy - Vector3.Distance(shoulder, place)) * RisePerMetre;
        if (rise <= 0 || _reach > 0.99f)
        {
            _raisedReach = 1;
            CameraParent.SetLocalPose(place, _armRotation);
            return;
        }

        // Over the car and down at it, as far as there is room above.
        Vector3 raised = place + new Vector3(0, rise, 0);
        (free, open) = FindRoom(shoulder, raised);
        _raisedReach = Ease(_raisedReach, free, open, dt);
        place = Vector3.Lerp(shoulder, raised, _raisedReach);
        float down = Elevation(place - shoulder) - Elevation(arm - shoulder);
        CameraParent.SetLocalPose(place, Rotations.FromEuler(down * MathEx.RadiansToDegrees, 0, 0) * _armRotation);
    }

    private static float Ease(float reach, float free, float open, float dt) =>
        MathF.Min(MathEx.Lerp(reach, free, Smoothing.Part(free < reach ? PullInRate : LetOutRate, dt)), open);

    /// <summary>The share of the arm at which the eye stands before a wall that hides only the car's lower half.</summary>
    private float FindLowWall(Vector3 arm)
    {
        Transform car = Car!.VisualTransform;
        if (car.Up.Y < Upright)
        {
            // It drives on one.
            return 1;
        }

        // From the end of the car that the eye sees.
        Vector3 eye = VerticalRotation.TransformPoint(arm);
        Vector3 low = car.Position + (Vectors.Normalise(Vectors.Flat(eye - car.Position)) * HalfCar) + (Vector3.UnitY * LowestSeen);
        Vector3 way = eye - low;
        float length = way.Length();
        return PhysicsWorld.Raycast(low, way, out RayHit hit, length, s_walls) && !hit.Body && MathF.Max(hit.Collider.Bounds.Size.X, hit.Collider.Bounds.Size.Z) > Slim
            ? MathEx.Clamp01((hit.Distance + HalfCar - DistanceToObstacle) / (length + HalfCar))
            : 1;
    }

    /// <summary>Of something behind the pivots, in radians.</summary>
    private static float Elevation(Vector3 way) => MathF.Atan2(way.Y, -way.Z);

    /// <summary>Where the arm begins: at the pivots, unless they lag behind a car that tumbles against a wall, and are in it.</summary>
    private Vector3 FindShoulder()
    {
        Transform car = Car!.VisualTransform;
        Vector3 middle = car.Position + (car.Up * MiddleHeight);
        if (ActivePreset!.IsFirstPerson)
        {
            // The pivots of a view that trails the car are where its eye is.
            return VerticalRotation.InverseTransformPoint(middle + (Vector3.UnitY * MiddleHeight));
        }

        Vector3 way = Transform.Position - middle;
        return PhysicsWorld.Raycast(middle, way, out RayHit hit, way.Length() + DistanceToObstacle, ObstacleMask) && !hit.Body
            ? VerticalRotation.InverseTransformPoint(middle + (Vector3.Normalize(way) * MathF.Max(0, hit.Distance - DistanceToObstacle)))
            : default;
    }

    /// <summary>The shares of the way that the eye should keep to, and that it must, with room for the corners of its picture.</summary>
    private (float Free, float Open) FindRoom(Vector3 from, Vector3 to)
    {
        Vector3 root = VerticalRotation.TransformPoint(from);
        Vector3 end = VerticalRotation.TransformPoint(to);
        float length = Vector3.Distance(root, end);
        (float free, float open) = (1, 1);
        if (length < 0.5f)
        {
            return (free, open);
        }

        foreach (Vector2 corner in s_corners)
        {
            Vector3 way = (end + VerticalRotation.TransformDirection(new Vector3(corner * s_halfEye, 0)) - root) / length;
            (float any, float thick) = Cast(root, way, length, out _);
            free = MathF.Min(free, any);
            open = MathF.Min(open, thick);
        }

        return (free, open);
    }

    /// <summary>How far the eye may stay out, seeing the corners that are about to come between it and the car: noticed only then, they would throw it forward by metres.</summary>
    private float Foresee(Vector3 from, Vector3 to)
    {
        Vector3 root = VerticalRotation.TransformPoint(from);

        // Low walls stand in the lower half of the picture before they reach its middle.
        Vector3 arm = VerticalRotation.TransformPoint(to - new Vector3(0, s_halfEye.Y, 0)) - root;
        float length = arm.Length();
        return length < 0.5f ? 1 : MathF.Min(Foresee(root, arm / length, length, -1), Foresee(root, arm / length, length, 1));
    }

    /// <param name="side">1 looks clockwise, seen from above.</param>
    private float Foresee(Vector3 root, Vector3 way, float length, int side)
    {
        float reach = 1;
        float before = Cast(root, way, length, out _).Open;
        Quaternion turn = Quaternion.CreateFromAxisAngle(VerticalRotation.Up, side * Foresight / Looks * MathEx.DegreesToRadians);
        for (int i = 1; i < Looks; i++)
        {
            Vector3 next = Vector3.Transform(way, turn);
            float open = Cast(root, next, length, out RayHit hit).Open;
            if (open < 1)
            {
                // A wall that runs on along the arm only comes nearer little by little. This one ends before.
                float runsOn = Vector3.Dot(hit.Normal, hit.Point - root) / Vector3.Dot(hit.Normal, way) / length;
                if (before - (runsOn > 0 ? runsOn : 1) > Step)
                {
                    reach = MathF.Min(reach, MathEx.Lerp(open, 1, (((float)i / Looks) - Early) / (1 - Early)));
                }
            }

            (way, before) = (next, open);
        }

        return reach;
    }

    /// <summary>The shares of a straight way that the eye should keep to, and that it must.</summary>
    /// <param name="wall">What ends the second one.</param>
    private (float Free, float Open) Cast(Vector3 root, Vector3 way, float length, out RayHit wall)
    {
        // The car itself begins here.
        const float Start = 0.2f;
        float free = 1;
        int count = PhysicsWorld.RaycastAll(root + (way * Start), way, _hits, length + DistanceToObstacle - Start, ObstacleMask, withTriggers: true);
        for (int i = 0; i < count; i++)
        {
            if (_hits[i].Body)
            {
                continue;
            }

            float distance = _hits[i].Distance + Start;
            float share = MathEx.Clamp01((distance - DistanceToObstacle) / length);
            Vector3 size = _hits[i].Collider.Bounds.Size;
            if (_hits[i].Collider.IsTrigger)
            {
                // An awning, or a stall that a car would break: the eye may be in it while it gives way.
                free = MathF.Max(size.X, size.Z) > Slim ? MathF.Min(free, share) : free;
                continue;
            }

            if (MathF.Max(size.X, size.Z) > Slim)
            {
                wall = _hits[i];
                return (MathF.Min(free, share), share);
            }

            free = distance > length - EyeRoom ? MathF.Min(free, share) : free;
        }

        wall = default;
        return (free, 1);
    }
}
