using System.Numerics;
using Tovan.Engine.Maths;

namespace Tovan.Vantorra.Car;

public sealed partial class ArtTool
{
    /// <summary>How a plane lies in the world. All zeros stand for points that span no plane.</summary>
    public struct RotateInfo(Matrix4 l2W_Dir, Matrix4 w2L_Dir, Quaternion rotation)
    {
        /// <summary>From the plane's frame into the world; directions only.</summary>
        public Matrix4 L2W_Dir = l2W_Dir;

        /// <summary>From the world into the plane's frame; directions only.</summary>
        public Matrix4 W2L_Dir = w2L_Dir;

        public Quaternion Rotation = rotation;

        public readonly Vector3 EulerAngles => QuaternionToEuler(Rotation);

        internal readonly bool IsNone => Rotation == default && L2W_Dir == default && W2L_Dir == default;

        /// <summary>Equal but for rounding. A rotation of zeros equals nothing, itself included.</summary>
        public static bool operator ==(in RotateInfo a, in RotateInfo b) =>
            AreClose(a.L2W_Dir, b.L2W_Dir) && AreClose(a.W2L_Dir, b.W2L_Dir) && QuaternionDot(a.Rotation, b.Rotation) > 0.999999f;

        public static bool operator !=(in RotateInfo a, in RotateInfo b) => !(a == b);

        public override readonly bool Equals(object? obj) => obj is RotateInfo other && this == other;

        public override readonly int GetHashCode()
        {
            int rotation = Rotation.X.GetHashCode() ^ Rotation.Y.GetHashCode() << 2 ^ Rotation.Z.GetHashCode() >> 2 ^ Rotation.W.GetHashCode() >> 1;
            return L2W_Dir.GetHashCode() ^ unchecked(W2L_Dir.GetHashCode() * rotation);
        }

        private static bool AreClose(in Matrix4 a, in Matrix4 b) =>
            VectorSquare(a.C0, b.C0) < ZeroLengthSquared
            && VectorSquare(a.C1, b.C1) < ZeroLengthSquared
            && VectorSquare(a.C2, b.C2) < ZeroLengthSquared
            && VectorSquare(a.C3, b.C3) < ZeroLengthSquared;
    }
}
