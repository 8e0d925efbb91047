namespace Tovan.Vantorra.GamePlay;

/// <summary>The shop has taken the gold.</summary>
public readonly record struct GamingPurchaseCarSuccess;
