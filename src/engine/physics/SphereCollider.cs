using System.Numerics;

namespace Tovan.Engine.Physics;

/// <summary>A ball; it stays round and takes the largest scale of its object.</summary>
public sealed class SphereCollider : Collider
{
    public Vector3 Centre { get; set; }

    public float Radius { get; set; } = 0.5f;
}
