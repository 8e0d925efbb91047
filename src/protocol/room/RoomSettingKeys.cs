namespace Tovan.Protocol;

/// <summary>The keys of a room's settings. Their values are integers; a key that is missing reads as 0.</summary>
public static class RoomSettingKeys
{
    /// <summary>1 fills the match with computer-driven players.</summary>
    public const string EnableAi = "enable_ai";

    public const string TeamPlayerCount = "team_player_count";

    public const string MapId = "map_id";

    /// <summary>Spawn area from 1; 0 leaves the choice open.</summary>
    public const string BornAreaIndex = "born_area_idx";

    /// <summary>1 lets players join duels nearby by themselves.</summary>
    public const string AutoJoinPk = "auto_join_pk";

    public const string AutoJoinPkDistance = "auto_join_pk_dist";

    /// <summary>1 draws a new finish for the duel when somebody joins it.</summary>
    public const string ResetPkFinishWhenJoinPk = "reset_pk_fin_when_join_pk";

    public const string JoinPkMode = "join_pk_mode";

    /// <summary>Whose duels one may join: 0 everybody's, 1 teammates', 2 opponents'.</summary>
    public const string JoinPkTargetMode = "join_pk_target_mode";
}
