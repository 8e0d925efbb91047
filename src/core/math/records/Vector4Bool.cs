/*
 * Narrows implicitly to two or three switches by dropping trailing components, so converting there
 * and back leaves those false.
 */
namespace Tovan.Vantorra.Car;

/// <summary>A switch for each of four components.</summary>
public record struct Vector4Bool(bool x, bool y, bool z, bool w)
{
    public static implicit operator Vector2Bool(Vector4Bool v) => new(v.x, v.y);

    public static implicit operator Vector3Bool(Vector4Bool v) => new(v.x, v.y, v.z);

    public override readonly string ToString() => $"({x}, {y}, {z}, {w})";
}
