namespace Vantorra.Logic.Tutorial;

/// <summary>What a driver of the tutorial is busy with.</summary>
public enum ECarGameState
{
    Normal = 0,
    PKing = 1,
    FinalGame = 2,
}
