using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Maths;
using Tovan.Engine.Physics;

namespace Tovan.Vantorra.Car;

/// <summary>Keeps a dipping camera out of the ground: works out how far a landing may tilt it down.</summary>
public sealed class CameraFallback : Component
{
    private static readonly int s_ground = Layers.Mask("Ground");

    /// <summary>Degrees that are kept above the ground.</summary>
    public float offsetDownAngle = 5;

    private PhysicsCameraData _channels = null!;
    private Transform _eye = null!;

    protected override void OnStarted()
    {
        _channels = GetComponent<PhysicsCameraData>()!;
        _eye = GetComponent<CameraController>()!.VirtualCamera!.Transform;
    }

    protected override void OnFrame()
    {
        Vector3 rig = Transform.Position;
        Vector3 eye = _eye.Position;
        if (!TryFindGround(rig, 0.5f, out Vector3 below) || !TryFindGround(eye, 2, out Vector3 underEye)
            || !TryFindGround(rig - Transform.Right, 10, out Vector3 left) || !TryFindGround(rig - Transform.Forward, 10, out Vector3 behind)
            || PhysicsWorld.Raycast(rig, eye - rig, out _, Vector3.Distance(eye, rig) + 0.5f, s_ground))
        {
            return;
        }

        // The plane needs a third point that lies well aside of the other two.
        Vector3 toEye = Vectors.Flat(underEye - below);
        bool isLeftBetter = MathF.Abs(Vectors.Angle(toEye, Vectors.Flat(left - below)) - 90) < MathF.Abs(Vectors.Angle(toEye, Vectors.Flat(behind - below)) - 90);
        Quaternion plane = Quaternion.Inverse(ArtTool.GetPlanRotate_InputTargetDir(rig - eye, below, underEye, isLeftBetter ? left : behind));
        Vector3 rigOnPlane = Vector3.Transform(rig - underEye, plane);
        Vector3 arm = Vector3.Transform(eye - underEye, plane) - rigOnPlane;
        float length = arm.Length();
        float elevation = MathF.CopySign(Vectors.Angle(arm, Vectors.Flat(arm)), arm.Y);
        float down = rigOnPlane.Y >= length ? 90 : (rigOnPlane.Y / length).Clamp(-1, 1).ASinD() - offsetDownAngle;
        float dipped = rigOnPlane.Y >= length ? 0 : _channels.FallGroundCurve_AngleVertical.ValueAccu;
        _channels.FallGroundCurve_AngleVertical.LimitValueMin = MathF.Min(0, dipped - (elevation + down));
    }

    private static bool TryFindGround(Vector3 place, float above, out Vector3 point)
    {
        bool isHit = PhysicsWorld.Raycast(place + (Vector3.UnitY * above), -Vector3.UnitY, out RayHit hit, layerMask: s_ground);
        point = hit.Point;
        return isHit;
    }
}
