using System.Numerics;

namespace Tovan.Engine.Physics;

/// <summary>A box along the axes of its object.</summary>
public sealed class BoxCollider : Collider
{
    public Vector3 Centre { get; set; }

    /// <summary>Full edges in metres, before the object's scale.</summary>
    public Vector3 Size { get; set; } = Vector3.One;
}
