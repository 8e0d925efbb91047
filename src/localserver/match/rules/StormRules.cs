namespace Tovan.LocalServer;

/// <summary>A circle that closes in stages.</summary>
internal sealed class StormRules
{
    public required int FromRadius { get; init; }
    public required StormStage[] Stages { get; init; }
}
