namespace Tovan.LocalServer;

/// <summary>How many drive in some modes, and how long each state of their matches lasts.</summary>
internal sealed class ModeRules
{
    public required int[] Modes { get; init; }
    public required int Teams { get; init; }
    public required int TeamSize { get; init; }
    public required string Storm { get; init; }
    public required int LoadingMs { get; init; }
    public required int WaitingMs { get; init; }
    public required int RunningMs { get; init; }
    public required int FinalMs { get; init; }
    public required int ResultMs { get; init; }
}
