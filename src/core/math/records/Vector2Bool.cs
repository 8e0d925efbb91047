namespace Tovan.Vantorra.Car;

/// <summary>A switch for each of two axes, or for the start (x) and the end (y) of a range.</summary>
public record struct Vector2Bool(bool x, bool y)
{
    public static implicit operator Vector3Bool(Vector2Bool v) => new(v.x, v.y, false);

    public static implicit operator Vector4Bool(Vector2Bool v) => new(v.x, v.y, false, false);

    public override readonly string ToString() => $"({x}, {y})";
}
