using System.Numerics;
using Tovan.Engine.Maths;

namespace Tovan.Vantorra.Car;

/// <summary>Tells whether a place lies before the car, as a camera a little behind it would see.</summary>
public sealed class CarFrustumCamera : CarComponent
{
    /// <summary>A little above the car's origin and behind it.</summary>
    private static readonly Vector3 s_eye = new(0, 1, -3);

    /// <summary>Degrees from the lower to the upper edge.</summary>
    public float Fov = 60;

    /// <summary>Metres that it reaches.</summary>
    public float Radius = 50;

    public bool CheckInCarFrustum(Vector3 position)
    {
        const float aspect = 16 / 9f;
        Vector3 seen = Transform.InverseTransformDirection(position - Transform.TransformPoint(s_eye));
        float height = MathF.Tan(Fov / 2 * MathEx.DegreesToRadians) * seen.Z;
        return seen.Z > 0 && seen.Z < Radius && MathF.Abs(seen.Y) < height && MathF.Abs(seen.X) < height * aspect;
    }
}
