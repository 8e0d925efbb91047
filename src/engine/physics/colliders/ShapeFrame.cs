using System.Numerics;
using Jitter2.LinearMath;

namespace Tovan.Engine.Physics;

/// <summary>A pose on a body taken apart for shapes that can be stretched but not sheared.</summary>
internal readonly struct ShapeFrame
{
    public ShapeFrame(in Matrix4x4 pose)
    {
        Vector3 x = new(pose.M11, pose.M12, pose.M13);
        Vector3 y = new(pose.M21, pose.M22, pose.M23);
        Vector3 z = new(pose.M31, pose.M32, pose.M33);
        Scale = new Vector3(x.Length(), y.Length(), z.Length());
        Turn = Columns(Direction(x, Vector3.UnitX), Direction(y, Vector3.UnitY), Direction(z, Vector3.UnitZ));
    }

    /// <summary>Never negative: these shapes look the same in a mirror.</summary>
    public Vector3 Scale { get; }

    public JMatrix Turn { get; }

    /// <summary>The whole matrix, for shapes that bear anything.</summary>
    public static JMatrix Linear(in Matrix4x4 pose) =>
        Columns(new(pose.M11, pose.M12, pose.M13), new(pose.M21, pose.M22, pose.M23), new(pose.M31, pose.M32, pose.M33));

    private static JMatrix Columns(Vector3 x, Vector3 y, Vector3 z) => JMatrix.FromColumns(x.ToSolver(), y.ToSolver(), z.ToSolver());

    private static Vector3 Direction(Vector3 value, Vector3 otherwise) =>
        value.LengthSquared() > 1e-12f ? Vector3.Normalize(value) : otherwise;
}
