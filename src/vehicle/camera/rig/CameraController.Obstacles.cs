using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Maths;
using Tovan.Engine.Motion;
using Tovan.Engine.Physics;
using Tovan.Engine.Picture;

namespace Tovan.Vantorra.Car;

/// <content>Keeps the eye out of rocks, walls and sand.</content>
public partial class CameraController
{
    /// <summary>Per second towards the car, and back again.</summary>
    private const float PullInRate = 8;
    private const float LetOutRate = 2.5f;

    /// <summary>Metres from the pivots. Things push the eye no nearer: it looks through them, and the whole car stays in the picture.</summary>
    private const float NearestToThings = 5.6f;

    /// <summary>Metres. Poles and trunks pass through the picture.</summary>
    private const float Slim = 1;

    /// <summary>Metres from the car's middle, with the springs let out.</summary>
    private const float MostToFloor = 2;

    /// <summary>Metres from the car's middle. Nearer than this, before a steep slope, the eye rises, or it would sit in the boot.</summary>
    private const float CloseBy = 3.6f;
    private const float RisePerMetre = 0.7f;

    /// <summary>Metres: a wide lens shows the corners of its picture from this far beside the eye.</summary>
    private static readonly Vector2 s_halfEye = new(0.28f, 0.16f);

    private static readonly Vector2[] s_corners = [default, new(-1, -1), new(1, -1), new(-1, 1), new(1, 1)];

    /// <summary>Metres from the car's middle in which nothing opens. The player's own car never does, that of somebody whom he watches might.</summary>
    private const float InOwnCar = 0.8f;

    /// <summary>Metres beyond the end of a watched car.</summary>
    private const float AroundCar = 0.3f;

    /// <summary>Metres from the lens at which the picture begins.</summary>
    private const float LensNear = 0.15f;

    /// <summary>Metres to both sides of the lens. What reaches as far fills the picture.</summary>
    private const float BesideLens = 1.5f;

    /// <summary>Metres that awnings and shutters reach beyond a wall.</summary>
    private const float OnWalls = 1;

    /// <summary>Half the size of a car that has no looks yet, metres.</summary>
    private static readonly Vector3 s_leastHalf = new(0.8f, 0.6f, 1.5f);

    /// <summary>Layers that the camera keeps in front of where there is room.</summary>
    public int ObstacleMask = Layers.Mask("Ground", "Building", "EnvironmentItem");

    /// <summary>Metres that the camera stays in front of an obstacle.</summary>
    public float DistanceToObstacle = 0.2f;

    private static readonly int s_ground = Layers.Number("Ground");
    private static readonly int s_things = Layers.Mask("Building", "EnvironmentItem");

    // SPEED: one buffer for all frames.
    private readonly RayHit[] _hits = new RayHit[8];
    private readonly Collider[] _around = new Collider[8];
    private float _reach = 1;
    private float _raisedReach = 1;
    private bool _isNewView;

    /// <summary>What the car drives on.</summary>
    private Collider? _floor;

    private void MoveArm(CameraPreset preset, float dt)
    {
        PlaceEye(preset, dt);
        LookPastThings(preset, dt);
    }

    private void PlaceEye(CameraPreset preset, float dt)
    {
        Vector3 arm = Arm;
        if (!preset.CheckObstacles)
        {
            _reach = 1;
            CameraParent.SetLocalPose(arm, _armRotation);
            return;
        }

        _floor = FindFloor();
        Vector3 shoulder = FindShoulder();
        (float free, float open) = FindRoom(shoulder, arm);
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

    /// <summary>What stands before the car opens there. A wall that the lens is in or behind would still fill the picture: that begins beyond it.</summary>
    private void LookPastThings(CameraPreset preset, float dt)
    {
        VirtualCamera lens = VirtualCamera!;
        if (!preset.CheckObstacles)
        {
            (lens.Subject, lens.Near) = (null, LensNear);
            return;
        }

        Transform car = Car!.VisualTransform;
        Bounds box = Car.Bounds;
        Vector3 half = Vector3.Max(box.Extents, s_leastHalf);
        Vector3 middle = car.TransformPoint(box.Centre);
        lens.Subject = new Subject(middle, carController ? InOwnCar : (CarSize / 2) + AroundCar, half, car.Rotation);
        float wanted = LensNear;
        if (_reach < 0.99f && WallBeside(0, middle) is > 0 and var wall)
        {
            Transform eye = lens.Transform;
            float left = WallBeside(-BesideLens, middle), right = WallBeside(BesideLens, middle);
            if ((left > 0 && right > 0) || IsInThing(eye.Position))
            {
                Vector3 along = Vector3.Abs(car.InverseTransformDirection(eye.Forward));
                float toCar = Vector3.Dot(middle - eye.Position, eye.Forward) - Vector3.Dot(half, along);
                wanted = MathF.Max(LensNear, MathF.Min(MathF.Max(wall, MathF.Max(left, right)) + OnWalls, toCar));
            }
        }

        // Whoever is put back before a wall does not see it first.
        lens.Near = _isNewView ? wanted : MathEx.Lerp(lens.Near, wanted, Smoothing.Part(PullInRate, dt));
        _isNewView = false;
    }

    /// <summary>Metres that a wall beside the lens reaches ahead of it, up to the side that the car sees; 0 when there is none between them.</summary>
    private float WallBeside(float aside, Vector3 car)
    {
        Transform eye = VirtualCamera!.Transform;
        Vector3 place = eye.Position + (eye.Right * aside);

        // Over lower ones the lens looks as it is.
        Vector3 from = car with { Y = place.Y };
        int count = PhysicsWorld.RaycastAll(from, place - from, _hits, Vector3.Distance(from, place), s_things);
        float reach = 0;
        for (int i = 0; i < count; i++)
        {
            if (IsThing(_hits[i].Collider))
            {
                reach = MathF.Max(reach, Vector3.Dot(_hits[i].Point - eye.Position, eye.Forward));
            }
        }

        return reach;
    }

    private bool IsInThing(Vector3 place)
    {
        int count = PhysicsWorld.OverlapSphere(place, LensNear, _around, s_things);
        for (int i = 0; i < count; i++)
        {
            if (IsThing(_around[i]))
            {
                return true;
            }
        }

        return false;
    }

    /// <summary>Of something that does not move.</summary>
    private static bool IsThing(Collider met) => !met.AttachedBody && MathF.Max(met.Bounds.Size.X, met.Bounds.Size.Z) > Slim;

    /// <summary>A road in the air, as a loop's for who leaves it at its side: it comes between for a moment only, and behind it there is room.</summary>
    /// <param name="from">Where the eye would be.</param>
    /// <param name="most">Metres from there to the side that the car sees.</param>
    private static bool IsThin(Collider met, Vector3 from, Vector3 towardsCar, float most) =>
        most > Slim && PhysicsWorld.Raycast(from, towardsCar, out RayHit far, most, Layers.Mask("Ground")) && far.Collider == met && most - far.Distance < Slim;

    private static float Ease(float reach, float free, float open, float dt) =>
        MathF.Min(MathEx.Lerp(reach, free, Smoothing.Part(free < reach ? PullInRate : LetOutRate, dt)), open);

    /// <summary>Of something behind the pivots, in radians.</summary>
    private static float Elevation(Vector3 way) => MathF.Atan2(way.Y, -way.Z);

    private Collider? FindFloor()
    {
        Transform car = Car!.VisualTransform;
        return PhysicsWorld.Raycast(car.Position + (car.Up * MiddleHeight), -car.Up, out RayHit hit, MostToFloor, ObstacleMask) ? hit.Collider : null;
    }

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

    /// <summary>The shares of the way that the eye should keep to for things, and that it must for the ground, with room for the corners of its picture.</summary>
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

        float nearest = MathEx.Clamp01(NearestToThings / length);
        foreach (Vector2 corner in s_corners)
        {
            Vector3 way = (end + VerticalRotation.TransformDirection(new Vector3(corner * s_halfEye, 0)) - root) / length;

            // The car itself begins here.
            const float Start = 0.2f;
            int count = PhysicsWorld.RaycastAll(root + (way * Start), way, _hits, length + DistanceToObstacle - Start, ObstacleMask);
            for (int i = 0; i < count; i++)
            {
                Collider met = _hits[i].Collider;
                float share = MathEx.Clamp01((_hits[i].Distance + Start - DistanceToObstacle) / length);
                if (met.SceneObject.Layer == s_ground && (met == _floor || !IsThin(met, root + (way * length), -way, length - Start - _hits[i].Distance)))
                {
                    open = MathF.Min(open, share);
                }
                else if (IsThing(met))
                {
                    free = MathF.Min(free, MathF.Max(share, nearest));
                }
            }
        }

        return (MathF.Min(free, open), open);
    }
}
