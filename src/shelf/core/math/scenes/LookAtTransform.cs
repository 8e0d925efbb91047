using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Maths;

namespace Tovan.Vantorra.Car;

/// <summary>Keeps its object facing a target.</summary>
public sealed class LookAtTransform : Component
{
    public Transform? TargetTransform;

    /// <summary>Added to the way to the target, in the parent's space.</summary>
    public Vector3 LocalPositionOffset;

    /// <summary>Euler degrees, applied after looking.</summary>
    public Vector3 RotationOffset;

    /// <summary>For editors; the object follows the parent that it really has.</summary>
    public Transform? ParentTransform;

    protected override void OnLateFrame()
    {
        if (!TargetTransform)
        {
            return;
        }

        Vector3 way = TargetTransform.Position - Transform.Position;
        if (Transform.Parent is { } parent)
        {
            way = parent.InverseTransformDirection(way);
        }

        Transform.LocalRotation = Rotations.LookRotation(way + LocalPositionOffset) * Rotations.FromEuler(RotationOffset);
    }
}
