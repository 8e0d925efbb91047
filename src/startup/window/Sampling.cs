namespace Tovan.Vantorra.Patch;

/// <summary>How many bytes had come at a moment.</summary>
public readonly record struct Sampling(DateTime time, ulong bytes);
