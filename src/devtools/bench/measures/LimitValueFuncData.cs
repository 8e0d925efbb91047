namespace Tovan.Vantorra.Car;

/// <summary>How a searched value gets to its next place.</summary>
/// <param name="speed">A second; 0 is at once, and calls nobody.</param>
/// <param name="FinishFunc">When it is there.</param>
public readonly record struct LimitValueFuncData(float speed, Action? FinishFunc);
