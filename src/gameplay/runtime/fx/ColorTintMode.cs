namespace Tovan.Vantorra.GamePlay.UI;

/// <summary>What a tint does to the colours of a transition.</summary>
public enum ColorTintMode
{
    Multiply = 0,

    /// <summary>It adds light.</summary>
    Add = 1,
}
