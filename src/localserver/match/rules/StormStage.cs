namespace Tovan.LocalServer;

/// <summary>One stage of the circle. It begins where the one before has ended.</summary>
internal sealed class StormStage
{
    public required int StandsMs { get; init; }
    public required int ClosesForMs { get; init; }
    public required int ToRadius { get; init; }

    /// <summary>How far its centre lies at most from the one before.</summary>
    public required int CentreShift { get; init; }
    public required int DamagePerSecond { get; init; }
}
