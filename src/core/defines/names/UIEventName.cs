/*
 * Holds shared event objects, created once when the class is initialised, through which code that
 * notices a change can reach screens without knowing them. Raiser and listener have to use the
 * same field. The type arguments fix how many values travel and of what type, while the trailing
 * comments tell their order and meaning. Some events carry the new value; those without arguments
 * announce a change, and the listener has to fetch the current state itself.
 */
using System.Numerics;
using Tovan.Core;

namespace Tovan.Vantorra.LogicDefines.Consts;

/// <summary>The named events that make screens show something new, with the arguments they carry.</summary>
public static class UIEventName
{
    public static readonly GameEvent<string> CommonTip = new("UI_CommonTip"); // text
    public static readonly GameEvent OnGetSignReward = new();

    /// <summary>What is limited or given by the day begins anew.</summary>
    public static readonly GameEvent NewDay = new();

    public static readonly GameEvent HallPanel_RedPoint = new();
    /// <summary>
    /// Both values are ints, so swapping them compiles: 3, 12 means three of twelve finished. The
    /// type does not rule out a total of 0, which matters to a listener that divides.
    /// </summary>
    public static readonly GameEvent<int, int> UpdatePreloadResProgress = new("UI_UpdatePreloadResProgress"); // finished, total
    public static readonly GameEvent LoadingPanelOpen = new("UI_LoadingPanelOpen");
    public static readonly GameEvent LoadingPanelClose = new("UI_LoadingPanelClose");
    public static readonly GameEvent UpdateUserInfo = new("UI_UpdateUser");
    /// <summary>
    /// No uid comes with it, so a listener cannot tell from the event whose picture has arrived.
    /// </summary>
    public static readonly GameEvent UpdateAvatarAftarDownload = new("UI_UpdateAvatarAftarDownload");
    public static readonly GameEvent UI_ItemChange = new();
    public static readonly GameEvent OnUpdateChatPrivateMsg = new();
    public static readonly GameEvent OnUpdateChatRoomMsg = new();
    public static readonly GameEvent OnReadChatList = new();
    public static readonly GameEvent UpdateFriendList = new("UI_UpdateFriendList");
    public static readonly GameEvent UpdateSearchFriendList = new();
    public static readonly GameEvent<int> OnRejectFriend = new(); // uid
    public static readonly GameEvent<int, int> UpdatePlayerState = new("UI_UpdatePlayerState"); // uid, state
    public static readonly GameEvent MiniMapOpenStateChange = new("UI_MiniMapOpenStateChange");
    public static readonly GameEvent MiniMapShowNameChange = new("UI_MiniMapShowNameChange");
    public static readonly GameEvent<string> UI_SHOW_GUIDE_SUBTITLE = new(); // text
    /// <summary>
    /// This and the next two pass the same name string as each other, taken from the field above,
    /// but all four fields are separate objects with different argument lists. nameof is resolved
    /// at compile time, so the order of the fields does not matter here.
    /// </summary>
    public static readonly GameEvent<string, float> UI_SHOW_GUIDE_SUBTITLE_TIMED = new(nameof(UI_SHOW_GUIDE_SUBTITLE)); // text, seconds
    /// <summary>
    /// The two floats are easily swapped: "text", 3, 0.5 means three seconds with a fade of half a
    /// second.
    /// </summary>
    public static readonly GameEvent<string, float, float> UI_SHOW_GUIDE_SUBTITLE_FADING = new(nameof(UI_SHOW_GUIDE_SUBTITLE)); // text, seconds, fadeSeconds
    public static readonly GameEvent<string, float, float, Vector2> UI_SHOW_GUIDE_SUBTITLE_PLACED = new(nameof(UI_SHOW_GUIDE_SUBTITLE)); // text, seconds, fadeSeconds, offset
    public static readonly GameEvent<bool> SetRacewayRecordEnable = new("UI_SetRacewayRecordEnable"); // shown
    public static readonly GameEvent<string, string> UpdateRacewayRecord = new("UI_UpdateRacewayRecord"); // best, last
    public static readonly GameEvent<string> UpdateCurrentRecord = new("UI_UpdateCurrentRecord"); // text
    public static readonly GameEvent<bool> SetBowlingActive = new("UI_SetBowlingEnable"); // shown
    /// <summary>
    /// One raise tells of a single pin, so standing several up again takes a raise with false for
    /// each.
    /// </summary>
    public static readonly GameEvent<int, bool> SetBowlingIsDown = new("UI_SetBowlingIsDown"); // pin, isDown
    public static readonly GameEvent<string> ShowSpeedCheck = new("UI_ShowSpeedCheck"); // text
    public static readonly GameEvent<bool> SetFootballActive = new(); // whether the player is on the pitch
    public static readonly GameEvent<bool> SetParkingActive = new("UI_SetParkingActive"); // shown
    public static readonly GameEvent<string> SetParkingContent = new("UI_SetParkingContent"); // text
    public static readonly GameEvent<string> SetParkingTime = new("UI_SetParkingTime"); // text
    public static readonly GameEvent<bool> SetLeapActive = new("UI_SetLeapActive"); // shown
    /// <summary>
    /// The distance travels as a number and the listener formats it, unlike the parking time above,
    /// which arrives as finished text.
    /// </summary>
    public static readonly GameEvent<float> UpdateLeapDistance = new("UI_UpdateLeapDistance"); // metres
    public static readonly GameEvent<string> ShowEffectTips = new("UI_ShowEffectTips"); // text
    public static readonly GameEvent OnRoomChatMsgUpdate = new("UI_OnRoomChatMsgUpdate");
    public static readonly GameEvent UpdateRoomlist = new("UI_Room_UpdateRoomList");
    public static readonly GameEvent UpdateRoomListView = new("UI_Room_UpdateRoomListView");
    public static readonly GameEvent UpdateRoomInfo = new("UI_Room_UpdateRoomInfo");
    public static readonly GameEvent UpdateMatchState = new("UI_Room_UpdateMatchState");
    public static readonly GameEvent<int> UpdateRoomOwner = new("UI_Room_UpdateOwner"); // uid
    public static readonly GameEvent UpdateRoomSettings = new("UI_Room_UpdateRoomSettings");
    /// <summary>
    /// The mode travels as a plain int and servers may send numbers that GameMode does not list, so
    /// a cast can yield an unnamed value. ChangeGameMode below is a separate event without the
    /// number.
    /// </summary>
    public static readonly GameEvent<int> UpdateRoomChangeMode = new("UI_Room_UpdateRoomChangeMode"); // gameMode
    public static readonly GameEvent UpdateRoomTeammateInfo = new("UI_Room_UpdateRoomTeammateInfo");
    public static readonly GameEvent<int> CancelMatchPush = new("UI_CancelMatchPush"); // reason
    /// <summary>
    /// This is a moment, not a duration; a display of waiting time has to subtract it from a clock
    /// with the same unit and starting point.
    /// </summary>
    public static readonly GameEvent<long> StartMatchPush = new("UI_StartMatchPush"); // startTimestamp
    public static readonly GameEvent BeKickedPush = new("UI_BeKickedPush");
    public static readonly GameEvent ErrorQuitRoom = new("UI_ErrorQuitRoom");
    public static readonly GameEvent ChangeGameMode = new("UI_ChangeGameMode");
    public static readonly GameEvent EnterInGameModule = new("UI_EnterInGameModule");
    public static readonly GameEvent ExitInGameModule = new("UI_ExitInGameModule");
    public static readonly GameEvent EnterGameResult = new();
    /// <summary>
    /// LogicEvent has a field of the same name and type, but it is another object, so code that
    /// uses both classes must pick the right one.
    /// </summary>
    public static readonly GameEvent<long> PingTimeUpdate = new("UI_Network_PingTimeUpdate"); // milliseconds
    public static readonly GameEvent<bool> VoiceCaptureAudioUpdate = new(); // on
    public static readonly GameEvent<bool> VoiceMuteAudioUpdate = new(); // on
    public static readonly GameEvent VoiceAudioDestUpdate = new();
    public static readonly GameEvent VoiceOnEnterVoiceRoom = new();
    public static readonly GameEvent TabListEnter = new();
    public static readonly GameEvent<float> MulItemStartHide = new("UI_MulItemStartHide"); // score
}
