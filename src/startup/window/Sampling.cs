namespace Tovan.Vantorra.Patch;

/// <summary>How many bytes had come at a moment of real time.</summary>
public readonly record struct Sampling(double seconds, ulong bytes);
