namespace Tovan.Vantorra.LogicDefines.Enums;

/// <summary>Alone against all, or in teams.</summary>
public enum PlayMode
{
    Solo = 0,
    Team = 1,
}
