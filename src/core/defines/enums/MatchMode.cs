namespace Tovan.Vantorra.LogicDefines.Enums;

/// <summary>How analytics tell matches found by the matchmaker from those made in rooms.</summary>
public enum MatchMode
{
    Match = 1,
    Room = 2,
}
