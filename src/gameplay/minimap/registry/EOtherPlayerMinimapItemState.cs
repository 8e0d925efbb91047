namespace Tovan.Vantorra.GamePlay.Enums;

/// <summary>How another player looks on the maps. A trace shows him where he would be hidden.</summary>
public enum EOtherPlayerMinimapItemState
{
    Normal = 0,

    /// <summary>Cannot be challenged.</summary>
    NonPkable = 1,
    PkingWithSelf = 2,
    PkingWithTeammate = 3,
    TraceNormal = 4,
    TraceNonPkable = 5,
    TracePking = 6,
    BeWatch = 7,
}
