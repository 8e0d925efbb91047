using Tovan.Vantorra.GamePlay.Enums;

namespace Tovan.Vantorra.GamePlay.Minimap;

/// <summary>The player has marked a place (custom) or another player (none) on the big map.</summary>
public readonly record struct GamingMinimapItemClick(EMarkPointType Type);
