/*
 * Converts implicitly to the narrower and wider switch sets: narrowing drops z, widening sets the
 * added w to false.
 */
namespace Tovan.Vantorra.Car;

/// <summary>A switch for each of three axes.</summary>
public record struct Vector3Bool(bool x, bool y, bool z)
{
    public static implicit operator Vector2Bool(Vector3Bool v) => new(v.x, v.y);

    public static implicit operator Vector4Bool(Vector3Bool v) => new(v.x, v.y, v.z, false);

    public override readonly string ToString() => $"({x}, {y}, {z})";
}
