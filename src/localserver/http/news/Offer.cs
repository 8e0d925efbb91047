namespace Tovan.LocalServer;

/// <summary>A car that costs fewer coins than usual.</summary>
internal sealed record Offer(bool IsOn, int Car, int Price);
