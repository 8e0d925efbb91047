using System.Globalization;
using Tovan.Vantorra.GamePlay.Common;
using Tovan.Vantorra.GamePlay.Model;
using Tovan.Vantorra.LogicDefines.Enums;
using Tovan.Vantorra.LogicDefines.Interfaces;

namespace Tovan.Vantorra.GamePlay;

/// <summary>Tells the analytics what happens in a match. Each event is a list of keys; what a key means is said once.</summary>
public static class InGameTrackUtil
{
    private const string E = "GameAction";
    private const int GameType = 1099;
    private const string Match = "game_type gameid rid mode_type match_mode map_id";
    private const string Driver = "level_type level_id is_robot team_id car_level car_id";
    private const string Click = "game_type rid mode_type match_mode screen_name btn_name";

    /// <summary>By the number of players in a team.</summary>
    public static int ModeType => DataUtils.GameMode == GameMode.FreeRoam ? 4 : (DataUtils.configData?.TeamMemberCount.Value ?? 0) switch
    {
        1 => 1,
        2 => 2,
        4 => 3,
        _ => 0,
    };

    /// <param name="type">1 a duel, 2 the final race; so in all of these.</param>
    public static void HitObstacle(int uid, int pk_id, int type, int heavyhit_num, int mildhit_num) => Act(
        uid, "撞击障碍物", $"pk_id {Match} {Driver} heavyhit_num mildhit_num type", ("pk_id", pk_id), ("heavyhit_num", heavyhit_num), ("mildhit_num", mildhit_num), ("type", type));

    public static void CountAction(int uid, int pk_id, int type, string action, int num) =>
        Act(uid, action, $"pk_id {Match} {Driver} num type", ("pk_id", pk_id), ("num", num), ("type", type));

    public static void TerrainAdaptation(int uid, int type, string ground_type, float path_ratio) =>
        Act(uid, "地形适应性", $"{Match} {Driver} ground_type path_ratio type", ("ground_type", ground_type), ("path_ratio", path_ratio), ("type", type));

    public static void AirPostureGroundingOutTime(int uid, string grade) => Act(uid, "超过空中姿态门槛时落地", $"{Match} {Driver} grade", ("grade", grade));

    public static void AirPostureGroundingInTime(int uid, int num) => Act(uid, "未超过空中姿态门槛时落地", $"{Match} {Driver} num", ("num", num));

    public static void BasicAction(int uid, int type, int num) => Act(uid, "基础操作", $"{Match} {Driver} type num", ("type", type), ("num", num));

    public static void TipCarRewind(int uid, int circle_id, string axis) =>
        Act(uid, "触发复位提示", $"{Match} level_type level_id team_id car_level car_id circle_id axis", ("circle_id", circle_id), ("axis", axis));

    public static void MiscAction(int uid, string action) => Act(uid, action, $"{Match} level_type level_id team_id");

    public static void ClickEmoji() => Send("AppClick", 0, Click, ("screen_name", "游戏页"), ("btn_name", "表情"));

    public static void SendEmojiSuccess(string emojiName) =>
        Send("AppClick", 0, $"{Click} emoji_name", ("screen_name", "emoji表情选择弹窗"), ("btn_name", "选择emoji表情"), ("emoji_name", emojiName));

    public static void ResponseInvitation(bool isAgree, bool isJoin, bool isfriend) => Send(
        "TeamAction", 0, "game_type action invite_type result is_join", ("action", "回复邀请"), ("invite_type", isfriend ? "邀请好友" : "发送招募信息"), ("result", isAgree ? 1 : 0), ("is_join", isJoin ? 1 : 0));

    /// <summary>What cars do; nobody's car tells nothing.</summary>
    private static void Act(int uid, string action, string keys, params ReadOnlySpan<(string Key, object Value)> own)
    {
        if (uid != 0)
        {
            Send(E, uid, "action " + keys, [("action", action), .. own]);
        }
    }

    private static void Send(string name, int uid, string keys, params ReadOnlySpan<(string Key, object Value)> own)
    {
        if (Kernel.Inst.GetModule<ISdk>() is not { } sdk)
        {
            return;
        }

        PlayerModelData? player = DataUtils.GetPlayer(uid);
        Dictionary<string, object?> values = [];
        foreach (string key in keys.Split(' '))
        {
            values[key] = Find(key, own) ?? ValueOf(key, player);
        }

        sdk.TrackEvent(name, values);
    }

    private static object? Find(string key, ReadOnlySpan<(string Key, object Value)> own)
    {
        foreach ((string name, object value) in own)
        {
            if (name == key)
            {
                return value;
            }
        }

        return null;
    }

    private static object ValueOf(string key, PlayerModelData? player)
    {
        int rank = player?.UserInfo?.RankLevel?.Level ?? -1;
        return key switch
        {
            "game_type" => GameType,
            "gameid" => PlayManager.Ins?.data.GameId ?? "",
            "rid" => (PlayManager.Ins?.data.Rid ?? 0).ToString(CultureInfo.InvariantCulture),
            "mode_type" => ModeType,
            "match_mode" => (int)DataUtils.GameMode.ToMatchMode(),
            "map_id" => (int)DataUtils.GameMode.ToMapId(),
            "level_type" => rank < 0 ? rank : rank / 10 * 10,
            "level_id" => rank,
            "team_id" => player?.Team.Value ?? 0,
            "car_level" => player?.CarLevel ?? 0,
            "car_id" => player?.CarId ?? 0,
            "is_robot" => player is not null && player.IsRobot ? 1 : 0,
            _ => throw new ArgumentException($"Nobody knows the value of '{key}'."),
        };
    }
}
