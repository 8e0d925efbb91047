using System.Numerics;

namespace Tovan.Vantorra.Car;

/// <summary>Picks and mends the components of vectors.</summary>
public static class VectorExtensions
{
    private const float SmallLimit = 1e-4f;

    /// <summary>Makes it safe to divide by: a component of 0 becomes a thousandth.</summary>
    public static Vector3 FixZero(this Vector3 vector) =>
        new(vector.X == 0 ? 0.001f : vector.X, vector.Y == 0 ? 0.001f : vector.Y, vector.Z == 0 ? 0.001f : vector.Z);

    public static bool IsValid(this Vector3 vector) => float.IsFinite(vector.X) && float.IsFinite(vector.Y) && float.IsFinite(vector.Z);

    public static Vector3 ZeroHeight(this Vector3 vector) => vector with { Y = 0 };

    public static Vector3 GetX(this Vector3 vector) => new(vector.X, 0, 0);

    public static Vector3 GetY(this Vector3 vector) => new(0, vector.Y, 0);

    public static Vector3 GetZ(this Vector3 vector) => new(0, 0, vector.Z);

    public static Vector3 GetXY(this Vector3 vector, float z = 0) => vector with { Z = z };

    public static Vector3 GetXZ(this Vector3 vector, float y = 0) => vector with { Y = y };

    public static Vector3 GetYZ(this Vector3 vector, float x = 0) => vector with { X = x };

    /// <summary>Follows a target that moved during the frame, at the same pace whatever the frame rate.</summary>
    public static Vector3 SuperSmoothLerp(this Vector3 currentPos, Vector3 targetOldPos, Vector3 targetCurrentPos, float time, float speed)
    {
        float progress = time * speed;
        if (progress == 0)
        {
            // Time stands still, and so does the follower.
            return currentPos;
        }

        Vector3 lag = (targetCurrentPos - targetOldPos) / progress;
        return targetCurrentPos - lag + (currentPos - targetOldPos + lag) * MathF.Exp(-progress);
    }

    public static Vector4 ToV4(this Vector3 vector, float w) => new(vector, w);

    /// <summary>Degrees, x in -90..90, y and z in -180..180.</summary>
    public static Vector3 Q2Euler(this Quaternion q) => ArtTool.QuaternionToEuler(q);

    public static Quaternion E2Quaternion(this Vector3 v) => ArtTool.EulerToQuaternion(v);

    /// <summary>Components smaller than the limit become 0.</summary>
    public static Vector2 IsO(this Vector2 vector, float errorLimit = SmallLimit) => new(vector.X.IsO(errorLimit), vector.Y.IsO(errorLimit));

    /// <summary>Components smaller than the limit become 0.</summary>
    public static Vector3 IsO(this Vector3 vector, float errorLimit = SmallLimit) =>
        new(vector.X.IsO(errorLimit), vector.Y.IsO(errorLimit), vector.Z.IsO(errorLimit));

    /// <summary>Components smaller than the limit become 0.</summary>
    public static Vector4 IsO(this Vector4 vector, float errorLimit = SmallLimit) =>
        new(vector.X.IsO(errorLimit), vector.Y.IsO(errorLimit), vector.Z.IsO(errorLimit), vector.W.IsO(errorLimit));
}
