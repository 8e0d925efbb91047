namespace Tovan.Vantorra.LogicDefines.Consts;

/// <summary>The keys of a room's settings, as they travel to the server.</summary>
public static class RoomSettingKey
{
    public const string EnableAI = "enable_ai";
    public const string TeamPlayerCount = "team_player_count";
    public const string AutoJoinPK = "auto_join_pk";
    public const string AutoJoinPKDist = "auto_join_pk_dist";
    public const string JoinPKMode = "join_pk_mode";
    public const string JoinPKTargetMode = "join_pk_target_mode";
    public const string ResetPKFinWhenJoinPK = "reset_pk_fin_when_join_pk";
    public const string JoinPKMaxNum = "join_pk_max_num";
    public const string MapId = "map_id";
    public const string POIConfig = "born_area_idx";
}
