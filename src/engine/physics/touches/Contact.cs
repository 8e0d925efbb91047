using System.Numerics;
using System.Runtime.CompilerServices;

namespace Tovan.Engine.Physics;

/// <summary>A touch of two solid colliders, as the object that is told of it sees it.</summary>
public readonly struct Contact
{
    /// <summary>More points of one pair add nothing that listeners use.</summary>
    internal const int MostPoints = 4;

    private readonly PointArray _points;

    internal Contact(Collider own, Collider other, Vector3 relativeVelocity, Vector3 impulse, ReadOnlySpan<ContactPoint> points)
    {
        OwnCollider = own;
        OtherCollider = other;
        RelativeVelocity = relativeVelocity;
        Impulse = impulse;
        PointCount = points.Length;
        points.CopyTo(_points);
    }

    public Collider OwnCollider { get; }

    public Collider OtherCollider { get; }

    public Body? OtherBody => OtherCollider.AttachedBody;

    /// <summary>The object of the other body, or of the other collider when it has none.</summary>
    public SceneObject OtherObject => OtherBody ? OtherBody.SceneObject : OtherCollider.SceneObject;

    public int OtherLayer => OtherObject.Layer;

    /// <summary>The other's velocity minus the own one before the touch, m/s.</summary>
    public Vector3 RelativeVelocity { get; }

    /// <summary>N·s on the own body, estimated from both masses and the speed of approach.</summary>
    public Vector3 Impulse { get; }

    /// <summary>Zero when the touch has ended.</summary>
    public int PointCount { get; }

    public ContactPoint GetPoint(int index)
    {
        ArgumentOutOfRangeException.ThrowIfGreaterThanOrEqual((uint)index, (uint)PointCount);
        return _points[index];
    }

    [InlineArray(MostPoints)]
    private struct PointArray
    {
        private ContactPoint _first;
    }
}
