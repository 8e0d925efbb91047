namespace Tovan.LocalServer;

/// <summary>How long a match waits for those whose connection broke.</summary>
internal sealed class AbsenceRules
{
    public required int ConvoyMs { get; init; }
    public required int DuelLostMs { get; init; }
    public required int OutMs { get; init; }
    public required int EmptyMatchMs { get; init; }
}
