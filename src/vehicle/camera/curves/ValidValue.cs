namespace Tovan.Vantorra.Car;

/// <summary>What a curve changed by in one step.</summary>
/// <param name="isValid">False when the curve has ended.</param>
public readonly record struct ValidValue(bool isValid, float value);
