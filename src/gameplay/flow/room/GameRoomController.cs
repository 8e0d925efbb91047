/*
 * Turns the pushes of the game center connection into changes of RoomDataManager, events for the
 * lobby's screens and, in the end, the entry into a match. Init makes the managers and the
 * connection before the base's set-up, and InitProtoEvent hooks up the handlers. OnRoomInfoChange
 * keeps the room current and OnJoinRoom decides from it what to open. A match begins through
 * StartGame, called by OnStartGame itself or by OnMatchAssignmentPush with the address that
 * OnStartGame has kept. _entry belongs to the latest entry, which Forget, a new start or a change
 * of room cancels.
 */
using Pb;
using Room;
using Tovan.Core;
using Tovan.Core.Pool;
using Tovan.Engine;
using Tovan.StateSync;
using Tovan.Vantorra.GamePlay.Model;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.LogicDefines.Enums;
using Tovan.Vantorra.LogicDefines.Interfaces;
using Tovan.Vantorra.Network;

namespace Tovan.Vantorra.GamePlay.Room;

/// <summary>Follows the waiting room for the whole life of the game, and hands a match that begins to the gameplay module.</summary>
public sealed partial class GameRoomController : NetworkGameController
{
    /// <summary>The lobby shows "match found" meanwhile.</summary>
    private const double SecondsBeforeEntry = 5;

    /// <summary>
    /// Kept by OnStartGame for OnMatchAssignmentPush, which takes only the room id from its own
    /// push. The start push therefore has to come first; until then the address is empty.
    /// </summary>
    private string _targethost = "";
    private int _targetPort;
    /// <summary>
    /// Stays set after the entry has happened, until the next StopEntry, so a value here does not
    /// prove that somebody is still waiting.
    /// </summary>
    private CancellationTokenSource? _entry;

    public new RoomDataManager DataManager { get; private set; } = null!;

    public new RoomViewManager ViewManager { get; private set; } = null!;

    public GameCenterConnection? Connection { get; private set; }

    /// <summary>Enter a match that begins: room, its id, address of the match server, whether the player comes back.</summary>
    public new Action<RoomInfoModelData, int, string, int, bool>? OnEnterGame { get; set; }

    /// <summary>A match was found and begins in some seconds.</summary>
    public Action<GameMode>? OnMatchFound { get; set; }

    /// <summary>The same for a match that is under way.</summary>
    public Action<RoomInfoModelData, int, string, int, bool>? OnSyncGame { get; set; }

    private static int OwnUid => Kernel.Inst.Account?.Uid ?? 0;

    public override void Init()
    {
        // Field and typed property get the same object, so code that uses either works on one
        // instance. Both are set before base.Init runs.
        _viewManager = ViewManager = new RoomViewManager();
        _dataManager = DataManager = new RoomDataManager();
        Connection = Kernel.Inst.GetModule<ILogicNetwork>()?.GetGameCenterConnection();
        Connection?.Setup();
        base.Init();
    }

    public override void InitProtoEvent()
    {
        if (Connection?.ActionService is not { } actions)
        {
            return;
        }

        // Plain assignment: calling this again replaces the handlers and does not make a push
        // arrive twice.
        actions.OnSyncNoRoom = OnSynNoRoom;
        actions.OnJoinRoom = OnJoinRoom;
        actions.OnRoomInfoChange = OnRoomInfoChange;
        actions.OnSettingUpdate = OnSettingUpdate;
        actions.OnStartGame = OnStartGame;
        actions.OnStartMatch = static startTime => Kernel.Event.Invoke(UIEventName.StartMatchPush, startTime);
        actions.OnCancelMatch = static reason => Kernel.Event.Invoke(UIEventName.CancelMatchPush, reason);
        actions.OnExitRoom = OnExitRoom;
        actions.OnRoomKick = OnRoomKick;
        actions.OnReady = OnRoomPlayerReady;
        actions.OnGetReplyForGameInvitation = static push => Kernel.Event.Invoke(NetEvent.GetReplyForGameInvitationPush, push);
        actions.OnGetInvitationForGame = OnGetInvitationForGame;
        actions.OnMatchAssignmentPush = OnMatchAssignmentPush;
        actions.OnHeartBeat = static milliseconds => Kernel.Event.Invoke(UIEventName.PingTimeUpdate, milliseconds);
    }

    public void SaveTeamInfo(bool succ)
    {
        // A success without teammates gives an empty string and leaves the stored team as it was.
        // Only a failure deletes it.
        string team = succ ? DataManager.GetTeamPlayerUid() : "";
        if (!succ)
        {
            Kernel.LocalSave.DeleteKey(CoreDefines.Consts.LocalSaveConst.TeamInfoKey);
        }
        else if (team.Length > 0)
        {
            Kernel.LocalSave.SetString(CoreDefines.Consts.LocalSaveConst.TeamInfoKey, team);
        }
    }

    /// <summary>Waits, then enters. A second call replaces the first, and leaving the room ends the wait.</summary>
    public void StartGame(int rid, string host, int port)
    {
        StopEntry();
        _entry = new CancellationTokenSource();
        OnMatchFound?.Invoke((GameMode)(DataManager.RoomInfo?.GameMode.Value ?? 0));
        Enter(_entry.Token).Forget();

        async GameTask Enter(CancellationToken token)
        {
            await GameTask.DelayReal(SecondsBeforeEntry, token);
            // The room is read after the wait, so OnEnterGame gets its data as of that moment, and
            // nothing is entered when the room is gone by then.
            if (DataManager.RoomInfo is { } room)
            {
                OnEnterGame?.Invoke(room, rid, host, port, false);
            }
        }
    }

    /// <summary>The player is in no room any more, nor on the way from there into a match.</summary>
    public void Forget()
    {
        StopEntry();
        DataManager.Leave();
    }

    private static void Raise(GameEvent news) => Kernel.Event.Invoke(news);

    private void StopEntry()
    {
        _entry?.Cancel();
        _entry = null;
    }

    private void OnRoomInfoChange(RoomInfo record)
    {
        (int Rid, int Owner, int Mode)? before = DataManager.RoomInfo is { } old ? (old.Rid, old.OwnerUid, old.GameMode) : null;
        using Engine.PooledObject<List<int>> handle = FastListPool<int>.Get(out List<int> wereThere);
        // A copy, because UpdateGameInfo clears and refills PlayerUids, and the check for players
        // who left needs the old list.
        wereThere.AddRange(DataManager.PlayerUids);
        if (before is { } left && left.Rid != record.Rid)
        {
            // The match that was found was that of the other room.
            StopEntry();
        }

        // From here on RoomInfo holds the new values; the id, owner and mode to compare with had
        // to be taken before.
        DataManager.UpdateGameInfo(record);
        Raise(UIEventName.UpdateRoomInfo);
        RoomInfoModelData room = DataManager.RoomInfo!;
        // Only modes that can be chosen in the hall are saved, so the mode of a running match does
        // not replace the player's choice.
        if (((GameMode)room.GameMode.Value).IsValidInHall())
        {
            Kernel.LocalSave.SetInt(SettingsKey.SelectedGameMode, room.GameMode);
        }

        // True only if somebody is gone: from 1 and 2 to 1 and 3 it raises the event, from 1 to 1
        // and 2 it does not.
        if (wereThere.Exists(uid => !DataManager.PlayerUids.Contains(uid)))
        {
            Raise(UIEventName.UpdateRoomTeammateInfo);
        }

        // Owner and mode are compared only within the same room. With no room before, the left
        // side is null and equals no id, so a first room raises neither event.
        if (before?.Rid == room.Rid.Value)
        {
            if (before.Value.Owner != room.OwnerUid.Value)
            {
                Kernel.Event.Invoke(UIEventName.UpdateRoomOwner, room.OwnerUid.Value);
            }

            // During a match the room has the match's mode. Coming back from it changes nothing.
            bool isBackFromMatch = ((GameMode)room.GameMode.Value).IsValidInHall() && !((GameMode)before.Value.Mode).IsValidInHall();
            if (before.Value.Mode != room.GameMode.Value && !isBackFromMatch)
            {
                Kernel.Event.Invoke(UIEventName.UpdateRoomChangeMode, room.GameMode.Value);
            }
        }

        // Comes after the update because UpdateVoiceState looks up the player's own team in
        // DataManager.
        if (DataManager.currentGameState == (int)RoomState.RoomStateWaiting)
        {
            UpdateVoiceState(room.Rid, DataManager.PlayerUids.Count);
        }
    }

    /// <summary>
    /// The push brings no room data, so the room must already be known from OnRoomInfoChange;
    /// otherwise only the own uid is set. A running match is tested first, so a custom room under
    /// way leads into the match and not to the room's panel.
    /// </summary>
    private void OnJoinRoom(int mode, bool isReconnected)
    {
        SetUid(OwnUid);
        DataManager.SetSelfUid(OwnUid);
        if (DataManager.RoomInfo is not { } room)
        {
            return;
        }

        GameMode roomMode = (GameMode)room.GameMode.Value;
        if (room.State == (int)RoomState.RoomStateGaming)
        {
            OnSyncGame?.Invoke(room, room.Rid, room.GameHost, room.GamePort, isReconnected);
        }
        else if (roomMode.IsCustomRoom())
        {
            OpenRoom(((GameMode)mode).IsTeam() ? PanelName.RoomDetailTeamPanel : PanelName.RoomDetailPanel);
        }
        else if (!roomMode.IsValidInHall())
        {
            // A room of a match that is not running: nobody can wait here.
            Kernel.Log.Error("大厅流程出现gamemode{0}，但当前state不在游戏中,请求退出该房间并加入新默认房间", room.GameMode.Value);
            Connection?.RequestExitRoom(static _ => Raise(UIEventName.ErrorQuitRoom));
        }
    }

    private static void OpenRoom(string panel)
    {
        if (Kernel.Inst.UI is { } ui)
        {
            if (ui.ActiveSelf(PanelName.RoomCreatePanel))
            {
                ui.ClosePanel(PanelName.RoomCreatePanel);
            }

            if (!ui.ActiveSelf(panel))
            {
                ui.OpenPanel(panel);
            }
        }
    }

    private void OnStartGame(StartGamePush push)
    {
        if (DataManager.RoomInfo is not { } room)
        {
            return;
        }

        (_targethost, _targetPort) = (push.Host, push.Port);
        // Written before StartGame, which reads the mode for OnMatchFound from the room data.
        room.GameMode.Value = push.GameMode;
        // Other modes only keep the address here and start their entry when OnMatchAssignmentPush
        // arrives.
        if (((GameMode)push.GameMode).HasNoWaitingRoom())
        {
            // Nobody was looked for, but there are the same seconds to get ready.
            Kernel.Event.Invoke(NetEvent.MatchAssignmentSuccessRoom, new MatchAssignmentPush { Ok = true, Rid = room.Rid, GameMode = push.GameMode });
            StartGame(room.Rid, push.Host, push.Port);
        }
    }

    private void OnMatchAssignmentPush(MatchAssignmentPush push)
    {
        if (!push.Ok)
        {
            return;
        }

        Kernel.Event.Invoke(NetEvent.MatchAssignmentSuccessRoom, push);
        GameMode mode = (GameMode)push.GameMode;
        if (mode == GameMode.FreeRoam)
        {
            SaveTeamInfo(true);
        }

        // A back-fill match is joined by request, without the wait of StartGame.
        if (mode.IsBackFill())
        {
            Connection?.RequestJoinRoom(push.Rid, false, "", null, null);
        }
        else
        {
            StartGame(push.Rid, _targethost, _targetPort);
        }
    }

    private void OnExitRoom(int uid)
    {
        if (uid == OwnUid)
        {
            // Besides clearing the room data this cancels a pending entry, so that nobody is taken
            // into a match from a room he has left.
            Forget();
        }
        else
        {
            DataManager.PlayerUids.Remove(uid);
        }

        Raise(UIEventName.UpdateRoomInfo);
        Raise(UIEventName.UpdateRoomTeammateInfo);
    }

    private void OnRoomKick(int uid)
    {
        if (uid == OwnUid)
        {
            // Raised before OnExitRoom, so that listeners can still read the room data which
            // Forget then clears.
            Raise(UIEventName.BeKickedPush);
        }

        OnExitRoom(uid);
    }

    private void OnRoomPlayerReady(int uid, bool ready)
    {
        if (DataManager.GetPlayerData(uid) is { } player)
        {
            player.IsReady.Value = ready ? 1 : 0;
        }

        Raise(UIEventName.UpdateRoomInfo);
    }

    /// <summary>The lobby gives him another one, and he stays where he is: in the garage, say.</summary>
    private void OnSynNoRoom()
    {
        // Either panel may be open, depending on the mode with which OnJoinRoom chose it, so both
        // are closed.
        Forget();
        Kernel.Inst.UI?.ClosePanel(PanelName.RoomDetailPanel);
        Kernel.Inst.UI?.ClosePanel(PanelName.RoomDetailTeamPanel);
    }

    private void OnSettingUpdate(SettingsUpdatePush push)
    {
        DataManager.UpdateSettings(push);
        Raise(UIEventName.UpdateRoomSettings);
    }

    private static void OnGetInvitationForGame(VantorraReceiveInvitationForGamePush push) => Kernel.Event.Invoke(NetEvent.GetInvitationForGame, push);
}
