namespace Tovan.Vantorra.GamePlay;

/// <summary>The player looks at the cars of a shop.</summary>
public readonly record struct GamingOpenShopPanel;
