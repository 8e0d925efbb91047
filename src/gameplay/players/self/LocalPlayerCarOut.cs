namespace Tovan.Vantorra.GamePlay;

/// <summary>The local player has left the track.</summary>
public readonly record struct LocalPlayerCarOut;
