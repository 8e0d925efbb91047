using System.Numerics;

namespace Tovan.Vantorra.Car.Tests;

/// <summary>Equality within the rounding of single precision.</summary>
internal static class Near
{
    public static void Points(Vector3 expected, Vector3? actual, float tolerance = 1e-4f)
    {
        Assert.NotNull(actual);
        Assert.True(Vector3.Distance(expected, actual.Value) <= tolerance, $"expected {expected}, got {actual}");
    }

    /// <summary>The same turn, whatever the sign of the quaternion.</summary>
    public static void Turns(Quaternion expected, Quaternion actual)
    {
        foreach (Vector3 axis in (Vector3[])[Vector3.UnitX, Vector3.UnitY, Vector3.UnitZ])
        {
            Points(Vector3.Transform(axis, expected), Vector3.Transform(axis, actual), 2e-3f);
        }
    }

    /// <summary>Component by component.</summary>
    public static void Quaternions(Quaternion expected, Quaternion actual) =>
        Assert.True((expected - actual).Length() < 1e-5f, $"expected {expected}, got {actual}");
}
