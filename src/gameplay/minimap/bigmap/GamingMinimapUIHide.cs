namespace Tovan.Vantorra.GamePlay.Minimap;

/// <summary>The player has put the big map away.</summary>
public readonly record struct GamingMinimapUIHide;
