namespace Tovan.Vantorra.LogicDefines.Consts;

/// <summary>The keys of a room's settings, as they travel to the server. Their values are whole numbers; a key that is missing reads as 0.</summary>
public static class RoomSettingKey
{
    /// <summary>1 fills the match with computer-driven players.</summary>
    public const string EnableAI = "enable_ai";

    public const string TeamPlayerCount = "team_player_count";

    /// <summary>1 lets players join duels nearby by themselves.</summary>
    public const string AutoJoinPK = "auto_join_pk";

    public const string AutoJoinPKDist = "auto_join_pk_dist";
    public const string JoinPKMode = "join_pk_mode";

    /// <summary>Whose duels one may join: 0 everybody's, 1 teammates', 2 opponents'.</summary>
    public const string JoinPKTargetMode = "join_pk_target_mode";

    /// <summary>1 draws a new finish for the duel when somebody joins it.</summary>
    public const string ResetPKFinWhenJoinPK = "reset_pk_fin_when_join_pk";

    public const string JoinPKMaxNum = "join_pk_max_num";
    public const string MapId = "map_id";

    /// <summary>Spawn area from 1; 0 leaves the choice open.</summary>
    public const string POIConfig = "born_area_idx";
}
