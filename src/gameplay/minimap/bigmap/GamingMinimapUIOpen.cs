namespace Tovan.Vantorra.GamePlay.Minimap;

/// <summary>The big map shows.</summary>
public readonly record struct GamingMinimapUIOpen(MinimapPanel Panel);
