namespace Tovan.Vantorra.GamePlay;

/// <summary>The player has left the shop.</summary>
public readonly record struct GamingCloseShopPanel;
