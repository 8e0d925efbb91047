using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Maths;
using Tovan.Engine.Physics;

namespace Tovan.Vantorra.Car;

/// <content>Keeps the eye out of rocks, walls and sand.</content>
public partial class CameraController
{
    /// <summary>Per second towards the car when something thin comes between, and back again.</summary>
    private const float PullInRate = 14;
    private const float LetOutRate = 2.5f;

    /// <summary>Metres. A pole passes through the picture; in what is thicker the eye would see the inside.</summary>
    private const float Thick = 1;

    /// <summary>Metres from the car's middle. Nearer than this the eye rises, or it would sit in the boot.</summary>
    private const float CloseBy = 3.6f;
    private const float RisePerMetre = 0.7f;

    /// <summary>Metres: a wide lens shows the corners of its picture from this far beside the eye.</summary>
    private static readonly Vector2 s_halfEye = new(0.28f, 0.16f);

    private static readonly Vector2[] s_corners = [default, new(-1, -1), new(1, -1), new(-1, 1), new(1, 1)];

    /// <summary>Layers that the camera doesn't look through.</summary>
    public int ObstacleMask = Layers.Mask("Ground", "Building");

    /// <summary>Metres that the camera stays in front of an obstacle.</summary>
    public float DistanceToObstacle = 0.2f;

    // SPEED: one buffer for all frames.
    private readonly RayHit[] _hits = new RayHit[4];
    private float _reach = 1;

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
        _reach = MathEx.Lerp(_reach, free, Smoothing.Part(free < _reach ? PullInRate : LetOutRate, dt));
        _reach = MathF.Min(_reach, open);
        Vector3 place = Vector3.Lerp(shoulder, arm, _reach);
        float rise = (CloseBy - Vector3.Distance(shoulder, place)) * RisePerMetre;
        if (rise <= 0 || _reach > 0.99f)
        {
            CameraParent.SetLocalPose(place, _armRotation);
            return;
        }

        // Over the car and down at it, as far as there is room above.
        Vector3 raised = place + new Vector3(0, rise, 0);
        place = Vector3.Lerp(shoulder, raised, FindRoom(shoulder, raised).Open);
        float down = MathF.Atan2(place.Y, -place.Z) - MathF.Atan2(arm.Y, -arm.Z);
        CameraParent.SetLocalPose(place, Rotations.FromEuler(down * MathEx.RadiansToDegrees, 0, 0) * _armRotation);
    }

    /// <summary>Where the arm begins: at the pivots, unless they lag behind a car that tumbles against a wall, and are in it.</summary>
    private Vector3 FindShoulder()
    {
        Transform car = Car!.VisualTransform;
        Vector3 middle = car.Position + (car.Up * MiddleHeight);
        Vector3 way = Transform.Position - middle;
        return PhysicsWorld.Raycast(middle, way, out RayHit hit, way.Length() + DistanceToObstacle, ObstacleMask) && !hit.Body
            ? VerticalRotation.InverseTransformPoint(middle + (Vector3.Normalize(way) * MathF.Max(0, hit.Distance - DistanceToObstacle)))
            : default;
    }

    /// <summary>The shares of the way up to whatever stands in it, and up to what would swallow the eye.</summary>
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
            // The car itself begins here.
            const float Start = 0.2f;
            Vector3 way = (end + VerticalRotation.TransformDirection(new Vector3(corner * s_halfEye, 0)) - root) / length;
            int count = PhysicsWorld.RaycastAll(root + (way * Start), way, _hits, length + DistanceToObstacle - Start, ObstacleMask);
            for (int i = 0; i < count; i++)
            {
                if (_hits[i].Body)
                {
                    continue;
                }

                float share = MathEx.Clamp01((_hits[i].Distance + Start - DistanceToObstacle) / length);
                free = MathF.Min(free, share);
                Vector3 size = _hits[i].Collider.Bounds.Size;
                if (MathF.Min(size.X, size.Z) > Thick)
                {
                    open = MathF.Min(open, share);
                    break;
                }
            }
        }

        return (free, open);
    }
}
