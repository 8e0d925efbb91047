namespace Tovan.Vantorra.GamePlay.Minimap;

/// <summary>Each frame while the watched car is inside the storm's next circle.</summary>
public readonly record struct GamingLocalPlayerNextCircleSafe;
