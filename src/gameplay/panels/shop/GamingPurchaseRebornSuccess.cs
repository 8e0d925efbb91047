namespace Tovan.Vantorra.GamePlay;

/// <summary>A team mate has been brought back.</summary>
public readonly record struct GamingPurchaseRebornSuccess;
