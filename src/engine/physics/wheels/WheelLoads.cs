using System.Numerics;

namespace Tovan.Engine.Physics;

/// <summary>How a standing body's weight is shared among its wheels.</summary>
internal static class WheelLoads
{
    /// <summary>The evenest shares whose sum holds the centre of mass up, seen from above.</summary>
    public static void Share(Body body)
    {
        List<WheelCollider> wheels = body.Wheels;
        Vector3 centre = body.CentreOfMassInUse;
        float weight = body.Mass * PhysicsWorld.Gravity.Length();

        // Least squares with three conditions: the shares add up to one and balance along x and z.
        float n = wheels.Count;
        float x = 0, z = 0, xx = 0, zz = 0, xz = 0;
        foreach (WheelCollider wheel in wheels)
        {
            Vector3 at = wheel.CentreOnBody - centre;
            x += at.X;
            z += at.Z;
            xx += at.X * at.X;
            zz += at.Z * at.Z;
            xz += at.X * at.Z;
        }

        float minorOne = (xx * zz) - (xz * xz);
        float minorX = (xz * z) - (x * zz);
        float minorZ = (x * xz) - (xx * z);
        float determinant = (n * minorOne) + (x * minorX) + (z * minorZ);
        bool isSolvable = wheels.Count > 2 && MathF.Abs(determinant) > 1e-4f;
        float total = 0;
        foreach (WheelCollider wheel in wheels)
        {
            Vector3 at = wheel.CentreOnBody - centre;
            float share = isSolvable ? (minorOne + (minorX * at.X) + (minorZ * at.Z)) / determinant : 1 / n;
            wheel.StaticLoad = MathF.Max(share, 0);
            total += wheel.StaticLoad;
        }

        foreach (WheelCollider wheel in wheels)
        {
            wheel.StaticLoad *= weight / total;
        }
    }
}
