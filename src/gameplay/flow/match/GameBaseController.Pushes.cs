using Tovan.Core;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.Network;
using VantorraV2;

namespace Tovan.Vantorra.GamePlay;

// What the match server tells beside the state.
public partial class GameBaseController
{
    private const int RequestedPk = 1;
    private const int TakenPk = 2;
    private const int JoinedPk = 3;

    public override void InitProtoEvent()
    {
        ConnectActionService actions = Connection.ActionService;
        actions.OnGameInfoUpdate = OnUpdateGameInfo;
        actions.OnPlayerPositionUpdate = push => DataManager.UpdatePlayerPosition(push);
        actions.OnOpaqueActionUpdate = OnUpdateOpaqueAction;
        actions.OnBroadcast = OnBroadcast;
        actions.OnBroadcastNearby = static push => Kernel.Event.Invoke(push);
        actions.OnTeammatePK = OnTeammatePK;
        actions.OnInviteFollow = static push => Kernel.Event.Invoke(EventName.SHOW_TEAMMATE_INVITE_FOLLOW, push.Sender);
        actions.OnInviteFollowResult = static push => Kernel.Event.Invoke(EventName.SHOW_TEAMMATE_INVITE_FOLLOW_RESULT, push.Uid, push.ResultType);
        actions.OnDebugString = static _ => { };
        actions.OnGetGold = static push => Kernel.Event.Invoke(NetEvent.GET_GOLD, push);
        actions.OnEnterGame = OnEnterGameCallback;
        actions.OnParepareBindAi = OnPrepareBindAI;
    }

    private void OnUpdateOpaqueAction(PushOpaqueAction push)
    {
        if (dataInit)
        {
            DataManager.UpdateOpaqueAction(push);
        }
    }

    /// <summary>A message with too few numbers says nothing that could be shown.</summary>
    private static void OnBroadcast(PushBroadcast push)
    {
        IEventManager events = Kernel.Event;
        switch ((BroadcastType)push.BType)
        {
            case BroadcastType.BroadcastTypeDefeatOther when push.Targets.Count > 0 && push.Param.Count > 1:
                events.Invoke(EventName.SHOW_BROADCAST_DEFEAT_OTHER, (push.Owner, push.Targets[0], push.Param[0], push.Param[1]));
                break;
            case BroadcastType.BroadcastTypeChangeCar when push.Param.Count > 1:
                events.Invoke(EventName.SHOW_BROADCAST_CHANGE_CAR, (push.Owner, push.Param[0], push.Param[1]));
                break;
            case BroadcastType.BroadcastTypeKilledByDeadZone:
                events.Invoke(EventName.SHOW_BROADCAST_OUT_BY_CIRCLE, push.Owner);
                break;
            case BroadcastType.BroadcastTypeTeamDefeat:
                events.Invoke(EventName.SHOW_BROADCAST_TEAM_DEFEAT, [.. push.Targets], [.. push.Param]);
                break;
            case BroadcastType.BroadcastTypeRevive when push.Targets.Count > 0:
                events.Invoke(EventName.SHOW_BROADCAST_REVIVE, push.Owner, push.Targets[0]);
                break;
            case BroadcastType.BroadcastTypeN2OSpeedUp:
                events.Invoke(new OnBroadcastN2O(push));
                break;
            case BroadcastType.BroadcastTypeEmoji:
                events.Invoke(new OnBroadcastEmoji(push));
                break;
        }
    }

    private static void OnTeammatePK(PushTeammatePk push)
    {
        switch (push.Reason)
        {
            case RequestedPk:
                Kernel.Event.Invoke(EventName.SHOW_TEAMMATE_REQUEST_PK, push.Uid);
                break;
            case TakenPk:
                Kernel.Event.Invoke(EventName.SHOW_TEAMMATE_TAKEN_PK, push.Uid);
                break;
            case JoinedPk:
                Kernel.Event.Invoke(EventName.SHOW_TEAMMATE_JOIN_PK, (push.Uid, push.JoinTarget));
                break;
        }
    }

    private static void OnPrepareBindAI(PushPrepareBindAi push) => Kernel.Event.Invoke(
        GameplayEvent.PREPARE_BIND_AI,
        new SearchAIBornPosParams(push.PutAiRange, push.PlayerSightRange, push.PutAiMinRange, push.ExcludePlayerRange, push.ConeRange, push.PosCount));

    /// <summary>Where the server wants to put a computer driver near the player. All but the last are metres.</summary>
    public readonly record struct SearchAIBornPosParams(
        int PutAiRange, int PlayerSightRange, int PutAiMinRange, int ExcludePlayerRange, int ConeRange, int PosCount);
}
