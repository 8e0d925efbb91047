using Tovan.Core;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.Network;

namespace Tovan.Vantorra.GamePlay.FreeRoam;

/// <summary>No winner, no storm. The match stays in its first state for as long as anybody drives.</summary>
public class GameController : GameBaseController
{
    public override void InitProtoEvent()
    {
        base.InitProtoEvent();
        IEventManager events = Kernel.Event;
        ConnectActionService actions = Connection.ActionService;
        actions.OnKickedFromFollowGroup = push => events.Invoke(EventName.KICKED_FROM_FOLLOW_GROUP, push.TeamId);
        actions.OnPushRejectFreeRoamPkRequest = push => events.Invoke(EventName.PUSH_REJECT_PK, push.PkId, push.Reason);
        actions.OnPushFreeRoamPkResult = push => events.Invoke(EventName.PUSH_PK_RESULT, push.Winner, push.Loser);
        actions.OnPushRequestExchangeFollowTeamLeader = push => events.Invoke(EventName.PUSH_INVITE_EXCHANGE_LEADER, push.RequestUid);
        actions.OnPushRejectExchangeFollowTeamLeader = push => events.Invoke(EventName.PUSH_REJECT_REPLACE_LEADER, push.Reason);
        actions.OnPushFollowGroupThumbUp = push => events.Invoke(EventName.PUSH_FOLLOW_GROUP_THUMB_UP, push.Uid, push.Count);
        actions.OnPushGetMoney = push => events.Invoke(NetEvent.GET_MONEY, push);
    }

    protected override (GamePlay.DataManager Data, GamePlay.ViewManager Views, GamePlay.PlayManager Play) MakeManagers() =>
        (new DataManager(), new ViewManager(), new PlayManager());

    protected override IEnumerable<(string Name, BaseState State)> MakeStates() => BattleStates.Make(loading: new StateLoading(), over: new StateOver());
}
