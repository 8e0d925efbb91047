namespace Tovan.Vantorra.GamePlay;

/// <summary>The player wanted more than he can pay.</summary>
public readonly record struct GamingPurchaseNoEnoughCoin;
