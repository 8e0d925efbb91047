/*
 * Names match states by string through nameof, so renaming a constant also changes the text that
 * other code compares or receives.
 */
namespace Tovan.Vantorra.LogicDefines.Consts;

/// <summary>The states of a match.</summary>
public static class GameStateName
{
    public const string StateLoading = nameof(StateLoading);
    public const string StateWaiting = nameof(StateWaiting);
    public const string StateRunning = nameof(StateRunning);
    public const string StateFinal = nameof(StateFinal);
    public const string StateOver = nameof(StateOver);
}
