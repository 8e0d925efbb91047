using System.Numerics;

namespace Tovan.Engine.Physics;

/// <summary>One point where two colliders touch.</summary>
public struct ContactPoint(Vector3 point, Vector3 normal)
{
    public Vector3 Point = point;

    /// <summary>Points from the other collider to the own one.</summary>
    public Vector3 Normal = normal;
}
