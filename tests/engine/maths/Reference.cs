using System.Numerics;

namespace Tovan.Engine.Tests.Maths;

/// <summary>The textbook's way to turn a vector, in double precision, to check the fast ways against.</summary>
internal static class Reference
{
    /// <summary>About z, then x, then y; a positive turn carries x to y, y to z and z to x.</summary>
    public static Vector3 Turn(Vector3 euler, Vector3 v)
    {
        (double x, double y, double z) = (v.X, v.Y, v.Z);
        (x, y) = Rotate(euler.Z, x, y);
        (y, z) = Rotate(euler.X, y, z);
        (z, x) = Rotate(euler.Y, z, x);
        return new Vector3((float)x, (float)y, (float)z);
    }

    public static void Close(Vector3 expected, Vector3 actual, float tolerance = 1e-4f) =>
        Assert.True(Vector3.Distance(expected, actual) <= tolerance, $"expected {expected}, got {actual}");

    public static void SameTurn(Quaternion expected, Quaternion actual, float tolerance = 1e-5f) =>
        Assert.True(1 - Math.Abs(Quaternion.Dot(expected, actual)) <= tolerance, $"expected {expected}, got {actual}");

    private static (double, double) Rotate(double degrees, double a, double b)
    {
        (double sine, double cosine) = Math.SinCos(degrees * Math.PI / 180);
        return (a * cosine - b * sine, a * sine + b * cosine);
    }
}
