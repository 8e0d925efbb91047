namespace Tovan.Vantorra.Patch;

/// <summary>The order in which the libraries of an update are loaded: each after those that it needs.</summary>
public sealed record DllLoadingSequenceData(string[] AssemblyNames);
