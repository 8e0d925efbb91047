namespace Tovan.Vantorra.Car;

/// <summary>Two switches that may also be unset, such as the locks of a mapping that has no value beyond an unset end.</summary>
public record struct Vector2BoolNull(bool? x, bool? y);
