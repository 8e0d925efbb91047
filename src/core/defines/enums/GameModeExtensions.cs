using Tovan.Vantorra.LogicDefines.Consts;

namespace Tovan.Vantorra.LogicDefines.Enums;

/// <summary>What follows from a game mode: teams, controller, world, loading picture and its place in hall and rooms.</summary>
public static class GameModeExtensions
{
    public static PlayMode ToPlayMode(this GameMode mode) => mode switch
    {
        GameMode.Team_Demo or GameMode.Team_Desert or GameMode.RankTeam2v2Game or GameMode.RankTeam4v4Game => PlayMode.Team,
        _ => PlayMode.Solo,
    };

    public static GameControllerType ToGameControllerType(this GameMode mode) => mode switch
    {
        GameMode.FreeRoam => GameControllerType.FreeRoam,
        GameMode.SoloFast_Test => GameControllerType.SoloFast,
        _ => mode.IsTeam() ? GameControllerType.Team : GameControllerType.Solo,
    };

    public static MapId ToMapId(this GameMode mode) => mode switch
    {
        GameMode.SoloFast_Test => MapId.Test_3x3,
        GameMode.FreeRoam => MapId.FreeRoam_Formal,
        GameMode.Solo_Desert or GameMode.Team_Desert => MapId.Desert_10x10_Test,
        _ => MapId.Desert_10x10_Formal,
    };

    public static MatchMode ToMatchMode(this GameMode mode) => mode.IsRankedMatch() || mode == GameMode.FreeRoam ? MatchMode.Match : MatchMode.Room;

    public static string GetLoadingKey(this GameMode mode) => mode switch
    {
        GameMode.RankTeam1v1Game => "mena_1p",
        GameMode.RankTeam2v2Game => "mena_2p",
        GameMode.RankTeam4v4Game => "mena_4p",
        GameMode.FreeRoam => "freeroam",
        _ => "loading",
    };

    public static bool IsTeam(this GameMode mode) => mode.ToPlayMode() == PlayMode.Team;

    /// <summary>The quick solo race counts as neither solo nor team.</summary>
    public static bool IsSolo(this GameMode mode) => !mode.IsSoloFast() && mode.ToPlayMode() == PlayMode.Solo;

    public static bool IsSoloFast(this GameMode mode) => mode == GameMode.SoloFast_Test;

    /// <summary>Better cars are won on the road, but in the quick race and in free roam, which begin with any of one's own.</summary>
    public static bool MayBeginWith(this GameMode mode, int carLevel) => carLevel <= 1 || mode.IsSoloFast() || mode == GameMode.FreeRoam;

    /// <summary>Ranked matches and the rooms in which players wait for them.</summary>
    public static bool IsRanking(this GameMode mode) =>
        mode.IsRankedMatch() || mode is >= GameMode.RankTeam1v1WaitingRoom and <= GameMode.RankTeam4v4WaitingRoom;

    public static bool IsNeedGuide(this GameMode mode) => mode.IsRanking();

    public static bool IsValidInHall(this GameMode mode) => (int)mode is >= Const.GameModeWaitingRoomMin and <= Const.GameModeWaitingRoomMax;

    /// <summary>How many can wait together in the hall. Friends who wait for "1v1" enter one match, each for himself.</summary>
    public static int HallPlaces(this GameMode mode) => mode is GameMode.RankTeam2v2WaitingRoom or GameMode.RankTeam2v2Game ? 2 : 4;

    /// <summary>Rooms that players make, name and start themselves.</summary>
    public static bool IsCustomRoom(this GameMode mode) => mode < GameMode.Team_Desert || (int)mode >= Const.GameModeWaitingRoomMax || mode.IsSoloFast();

    /// <summary>Players may join while it runs.</summary>
    public static bool IsBackFill(this GameMode mode) => mode == GameMode.FreeRoam;

    public static bool HasNoWaitingRoom(this GameMode mode) => mode is (>= GameMode.Solo_Demo and <= GameMode.Team_Desert) or GameMode.SoloFast_Test;

    /// <summary>Names the files of a world.</summary>
    public static string Keyword(this MapId map) => map switch
    {
        MapId.Test_3x3 => "competition",
        MapId.Desert_10x10_Test => "desert",
        MapId.FreeRoam_Formal => "freeroam",
        _ => "mena",
    };

    public static string ResPath(this MapId map) => "Assets/Vantorra/BundleResources/" + map switch
    {
        MapId.Test_3x3 => "10x10_POI01",
        MapId.Desert_10x10_Formal => "10x10",
        MapId.FreeRoam_Formal => "FreeRoam_city",
        _ => map.ToString(),
    };

    /// <summary>Kept for callers that announce a mode; there is nothing to do.</summary>
    public static void Dispatch(this GameMode mode)
    {
    }

    private static bool IsRankedMatch(this GameMode mode) => mode is >= GameMode.RankTeam1v1Game and <= GameMode.RankTeam4v4Game;
}
