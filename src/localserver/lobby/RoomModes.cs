using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.LogicDefines.Enums;
using static Proxy.VantorraGameMode;

namespace Tovan.LocalServer;

/// <summary>Which match a room leads to, and how many it holds.</summary>
internal static class RoomModes
{
    private const int FirstWaitingRoom = Const.GameModeWaitingRoomMin;
    private const int FirstTestMode = Const.GameModeWaitingRoomMax;
    public const int PlacesInCustomRoom = 20;

    public const int FreeRoam = (int)YomtGMFreePlay;

    public static int MatchOf(int roomMode) => roomMode switch
    {
        (int)YomtGMFreePlayWaitingRoom => FreeRoam,
        > FirstTestMode => roomMode - FirstTestMode,
        > FirstWaitingRoom => roomMode - FirstWaitingRoom,
        _ => roomMode,
    };

    /// <summary>The same game on the other map that rooms can choose.</summary>
    public static int OnTestGround(int matchMode) => matchMode switch
    {
        (int)GameMode.Solo_Demo => (int)GameMode.Solo_Desert,
        (int)GameMode.Team_Demo => (int)GameMode.Team_Desert,
        _ => matchMode,
    };

    /// <summary>Places in a room whose maker named no number.</summary>
    public static int PlacesIn(int mode) => ((GameMode)mode).IsValidInHall() ? ((GameMode)mode).HallPlaces() : PlacesInCustomRoom;
}
