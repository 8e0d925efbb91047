namespace Tovan.Vantorra.LogicDefines.Enums;

/// <summary>Where somebody is for whom a room keeps a place, as the lobby names it.</summary>
public enum Absence
{
    /// <summary>He is there, or older servers do not say.</summary>
    None = 0,
    Offline = 1,
    InMatch = 2,
    InLessons = 3,
}
