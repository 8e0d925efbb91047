/*
 * Keeps on/off wishes for the maps as whole numbers in the local save, where 1 is on and anything
 * else is off. Each getter names its own usual value; each setter goes through Write, which saves
 * first and then raises an event, so a listener that reads back gets the new value.
 */
using Tovan.Core;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Tovan.Vantorra.GamePlay.Minimap;

/// <summary>What the player wants to see of the maps. Kept from match to match.</summary>
public static class MinimapLocalSaveCtrl
{
    /// <summary>
    /// The constants' names are the saved keys themselves, so renaming one loses what players have
    /// stored under it.
    /// </summary>
    public const string MINIMAP_OPEN_STATE = nameof(MINIMAP_OPEN_STATE);
    public const string MINIMAP_TURNS = nameof(MINIMAP_TURNS);
    public const string TEAM_SHOW_NAME = nameof(TEAM_SHOW_NAME);
    public const string FRIEND_SHOW_NAME = nameof(FRIEND_SHOW_NAME);
    public const string OTHER_SHOW_NAME = nameof(OTHER_SHOW_NAME);

    public static bool IsMiniMapOpen() => Read(MINIMAP_OPEN_STATE, 1);

    /// <summary>The small map turns with the car; else north is up.</summary>
    public static bool IsTurning() => Read(MINIMAP_TURNS, 1);

    public static bool IsShowTeamName() => Read(TEAM_SHOW_NAME, 1);

    public static bool IsShowFriendName() => Read(FRIEND_SHOW_NAME, 1);

    public static bool IsShowOtherName() => Read(OTHER_SHOW_NAME, 0);

    public static void ChangeOpenState(bool isopen) => Write(MINIMAP_OPEN_STATE, isopen, UIEventName.MiniMapOpenStateChange);

    public static void ChangeTurning(bool isTurning) => Write(MINIMAP_TURNS, isTurning, EventName.SWITCH_MINIMAP_ORIENTATION);

    /// <summary>
    /// The three name settings share one event, which doesn't tell which of them changed; a
    /// listener has to read them again.
    /// </summary>
    public static void ChangeShowTeamName(bool isShow) => Write(TEAM_SHOW_NAME, isShow, UIEventName.MiniMapShowNameChange);

    public static void ChangeShowFriendName(bool isShow) => Write(FRIEND_SHOW_NAME, isShow, UIEventName.MiniMapShowNameChange);

    public static void ChangeShowOtherName(bool isShow) => Write(OTHER_SHOW_NAME, isShow, UIEventName.MiniMapShowNameChange);

    private static bool Read(string key, int usual) => Kernel.LocalSave.GetInt(key, usual) == 1;

    private static void Write(string key, bool isOn, GameEvent change)
    {
        Kernel.LocalSave.SetInt(key, isOn ? 1 : 0);
        Kernel.Event.Invoke(change);
    }
}
