namespace Tovan.LocalServer;

/// <summary>Which positions the server believes.</summary>
internal sealed class SamplesRules
{
    public required int WorldSize { get; init; }
    public required int Margin { get; init; }
    public required int MostMetresPerSecond { get; init; }
    public required int PlacedWithin { get; init; }
    public required int PutBackAfterMs { get; init; }
    public required int MostPerSecond { get; init; }
}
