namespace Tovan.LocalServer;

/// <summary>What a match pays and takes.</summary>
internal sealed class GoldRules
{
    public required int Start { get; init; }
    public required int PerNeutralLevel { get; init; }
    public required int NeutralRange { get; init; }
    public required int ShopRange { get; init; }
    public required int PurchaseRange { get; init; }
    public required int Revival { get; init; }
    public required int RevivalRange { get; init; }
}
