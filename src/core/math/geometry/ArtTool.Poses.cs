using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Maths;

namespace Tovan.Vantorra.Car;

public sealed partial class ArtTool
{
    public static Matrix4 LocalToWorldMatrix4x4(Vector3 positionWorld, Vector3 eulerAnglesWorld)
    {
        Turn(eulerAnglesWorld, out Vector3 right, out Vector3 up, out Vector3 forward);
        return new Matrix4(new(right, 0), new(up, 0), new(forward, 0), new(positionWorld, 1));
    }

    public static Matrix4 LocalToWorldMatrix4x4(Transform worldPosition) =>
        Matrix4.Trs(worldPosition.Position, worldPosition.Rotation, Vector3.One);

    public static Matrix4 WorldToLocalMatrix4x4(Vector3 positionWorld, Vector3 eulerAnglesWorld)
    {
        Turn(eulerAnglesWorld, out Vector3 right, out Vector3 up, out Vector3 forward);
        return Undo(positionWorld, right, up, forward);
    }

    public static Matrix4 WorldToLocalMatrix4x4(Transform worldPosition)
    {
        Quaternion rotation = worldPosition.Rotation;
        return Undo(
            worldPosition.Position,
            Vector3.Transform(Vector3.UnitX, rotation),
            Vector3.Transform(Vector3.UnitY, rotation),
            Vector3.Transform(Vector3.UnitZ, rotation));
    }

    public static Vector4 GetVector4(Vector3 v, float w) => new(v, w);

    /// <summary>The pose in its grandparent's space that a child keeps when its parent is taken away.</summary>
    public static (Vector3 Position, Quaternion Rotation) GetTranInfoIfRemovePar(
        Vector3 parLocalPos, Quaternion parLocalRot, (Vector3 Position, Quaternion Rotation) childLocalInfo) =>
        (parLocalPos + Vector3.Transform(childLocalInfo.Position, parLocalRot), GetChildRotation(parLocalRot, childLocalInfo.Rotation));

    /// <summary>The parent's pose, worked out from where its child stands and how the child sits in it.</summary>
    public static (Vector3 Position, Quaternion Rotation) GetParTranInfo(
        Vector3 childPos, Vector3 childLocalPos, Quaternion childRot, Quaternion childLocalRot)
    {
        Quaternion rotation = childRot * QuaInv(childLocalRot);
        return (childPos - Vector3.Transform(childLocalPos, rotation), rotation);
    }

    /// <summary>A unit direction; absent when <paramref name="localDir"/> has none.</summary>
    public static Vector3? FindWorldDir(Quaternion worldQua, Vector3 localDir) =>
        IsZero(localDir) ? null : Vector3.Transform(Vectors.Normalise(localDir), worldQua);

    /// <summary>The axes after a turn about z, then x, then y.</summary>
    /// <remarks>SPEED: written out, since cars and cameras ask for it many times in each step and four matrix products cost far more.</remarks>
    private static void Turn(Vector3 euler, out Vector3 right, out Vector3 up, out Vector3 forward)
    {
        (float sx, float cx) = MathF.SinCos(euler.X * ConfigConst.RADIAN);
        (float sy, float cy) = MathF.SinCos(euler.Y * ConfigConst.RADIAN);
        (float sz, float cz) = MathF.SinCos(euler.Z * ConfigConst.RADIAN);
        right = new Vector3(cy * cz + sy * sx * sz, cx * sz, cy * sx * sz - sy * cz);
        up = new Vector3(sy * sx * cz - cy * sz, cx * cz, sy * sz + cy * sx * cz);
        forward = new Vector3(sy * cx, -sx, cy * cx);
    }

    /// <summary>The inverse of a pose without scale: axes become rows.</summary>
    private static Matrix4 Undo(Vector3 position, Vector3 right, Vector3 up, Vector3 forward) => new(
        new Vector4(right.X, up.X, forward.X, 0),
        new Vector4(right.Y, up.Y, forward.Y, 0),
        new Vector4(right.Z, up.Z, forward.Z, 0),
        new Vector4(-Vector3.Dot(right, position), -Vector3.Dot(up, position), -Vector3.Dot(forward, position), 1));
}
