using System.Numerics;
using Tovan.Engine;

namespace Tovan.Vantorra.Car;

/// <summary>A pose that may be missing.</summary>
public readonly struct TranPosRot
{
    public TranPosRot()
        : this(null)
    {
    }

    public TranPosRot(Transform? node)
    {
        if (node)
        {
            (Position, Rotation, LocalPosition, LocalRotation) = (node.Position, node.Rotation, node.LocalPosition, node.LocalRotation);
            return;
        }

        IsNull = true;
        Rotation = LocalRotation = Quaternion.Identity;
    }

    public TranPosRot(Vector3 position, Quaternion rotation)
    {
        Position = LocalPosition = position;
        Rotation = LocalRotation = rotation;
    }

    public bool IsNull { get; }

    public Vector3 Position { get; }

    public Quaternion Rotation { get; }

    public Vector3 LocalPosition { get; }

    public Quaternion LocalRotation { get; }
}
