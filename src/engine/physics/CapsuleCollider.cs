using System.Numerics;

namespace Tovan.Engine.Physics;

/// <summary>A cylinder with round ends along one axis of its object.</summary>
public sealed class CapsuleCollider : Collider
{
    public Vector3 Centre { get; set; }

    public float Radius { get; set; } = 0.5f;

    /// <summary>Full length with both ends.</summary>
    public float Height { get; set; } = 2;

    public CapsuleAxis Axis { get; set; } = CapsuleAxis.Y;
}
