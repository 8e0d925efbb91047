namespace Tovan.Vantorra.Car;

/// <summary>Two numbers named by the way the car drives.</summary>
public record struct Vector2YX(float forward, float sideways)
{
    /// <summary>From content files: forward, then sideways; one number stands for both.</summary>
    public static Vector2YX Parse(string text, IFormatProvider format) => text.Split(' ', StringSplitOptions.RemoveEmptyEntries) switch
    {
        [var both] => new(float.Parse(both, format), float.Parse(both, format)),
        [var forward, var sideways] => new(float.Parse(forward, format), float.Parse(sideways, format)),
        _ => throw new FormatException("Forward and sideways are one or two numbers."),
    };
}
