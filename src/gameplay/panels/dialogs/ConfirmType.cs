namespace Tovan.Vantorra.GamePlay;

/// <summary>Which answer looks like the one to give.</summary>
public enum ConfirmType
{
    /// <summary>Yes.</summary>
    Normal = 0,

    /// <summary>No: the player is about to leave something.</summary>
    Quit = 1,
}
