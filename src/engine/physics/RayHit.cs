using System.Numerics;

namespace Tovan.Engine.Physics;

/// <summary>What a ray or line met.</summary>
public struct RayHit
{
    public Vector3 Point;

    public Vector3 Normal;

    /// <summary>Metres from the origin.</summary>
    public float Distance;

    public Collider Collider;

    public readonly Body? Body => Collider.AttachedBody;

    /// <summary>The object of the collider that was hit.</summary>
    public readonly SceneObject SceneObject => Collider.SceneObject;

    public readonly int Layer => Collider.SceneObject.Layer;
}
