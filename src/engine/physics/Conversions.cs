/*
 * Copies vectors and rotations bit for bit into the solver's types and back, and tells finite
 * values from others. Unsafe.BitCast throws when sizes differ, but a changed order of fields would
 * pass unnoticed.
 */
using System.Numerics;
using System.Runtime.CompilerServices;
using Jitter2.LinearMath;

namespace Tovan.Engine.Physics;

/// <summary>Between our vectors and the solver's, which lie in memory alike.</summary>
internal static class Conversions
{
    public static JVector ToSolver(this Vector3 value) => Unsafe.BitCast<Vector3, JVector>(value);

    public static JQuaternion ToSolver(this Quaternion value) => Unsafe.BitCast<Quaternion, JQuaternion>(value);

    public static Vector3 ToWorld(this JVector value) => Unsafe.BitCast<JVector, Vector3>(value);

    public static Quaternion ToWorld(this JQuaternion value) => Unsafe.BitCast<JQuaternion, Quaternion>(value);

    /// <summary>
    /// One sum tests all components: NaN or infinity in any of them survives it, and infinity plus
    /// minus infinity gives NaN.
    /// </summary>
    public static bool IsFinite(this Vector3 value) => float.IsFinite(value.X + value.Y + value.Z);

    public static bool IsFinite(this Quaternion value) => float.IsFinite(value.X + value.Y + value.Z + value.W);

    public static bool IsFinite(this in Matrix4x4 value) => float.IsFinite(Vector4.Dot(value.X + value.Y + value.Z + value.W, Vector4.One));
}
