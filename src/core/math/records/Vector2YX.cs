namespace Tovan.Vantorra.Car;

/// <summary>Two numbers named by the way the car drives.</summary>
public record struct Vector2YX(float forward, float sideways);
