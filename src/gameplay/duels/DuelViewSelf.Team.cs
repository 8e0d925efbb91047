using Tovan.Core;
using Tovan.Core.Utils;
using Tovan.Vantorra.GamePlay.Model;
using Tovan.Vantorra.LogicDefines.Consts;
using VantorraV2;

namespace Tovan.Vantorra.GamePlay.Team;

/// <summary>A duel in which the player races, from its start or to help his team.</summary>
public sealed class DuelViewSelf : GamePlay.DuelViewSelf
{
    private int Self => MyData?.Uid ?? 0;

    public override void OnInit(PKMatchInfoModelData? data)
    {
        base.OnInit(data);
        if (data is null)
        {
            return;
        }

        data.OnDestinationChanged += OnDestinationChanged;
        data.OnPlayerJoinIn += OnPlayerJoinIn;
        data.OnFirstPlayerArrived += OnFirstPlayerArrived;
        this.Listen(EventName.SelfPlayPKWin, () => PlayManager.Ins?.PKOver(Duel, null, isStateOver: false));
    }

    public override void OnUpdate(float dt)
    {
        base.OnUpdate(dt);
        Kernel.Event.Invoke(EventName.UPDATE_TEAM_MODE_SELF_DUEL_CAN_JOIN_STATUS, bindDataObject!.JoinPkTimeMs > TimeUtil.GetServerTimestamp());
    }

    public override void OnRemove()
    {
        Kernel.Event.Invoke(EventName.UPDATE_TEAM_MODE_SELF_DUEL_CAN_JOIN_STATUS, false);
        if (bindDataObject is { } data)
        {
            data.OnDestinationChanged -= OnDestinationChanged;
            data.OnPlayerJoinIn -= OnPlayerJoinIn;
            data.OnFirstPlayerArrived -= OnFirstPlayerArrived;
        }

        base.OnRemove();
    }

    protected override void OnPKStateChange(int pre, int cur)
    {
        base.OnPKStateChange(pre, cur);
        switch ((PkState)cur)
        {
            case PkState.PkStatePrepare when GetPKPlayer(Self) is { } self && !self.IsJoin:
                Kernel.Event.Invoke(GameplayEvent.SHOW_TEAMPK_BANNER, Duel);
                break;
            case PkState.PkStateRunning:
                CreateGoalPoint();
                if (bindDataObject!.firstPlayerArrived)
                {
                    // The player has come into a race that is being decided: he sees its clock.
                    PlayManager.Ins?.PKOver(Duel, bindDataObject.firstArrivedPlayer, isStateOver: false);
                }

                break;
            case PkState.PkStateOver:
                HideGoalPoint();

                // Often nobody has arrived until then.
                PlayManager.Ins?.PKOver(Duel, bindDataObject!.firstArrivedPlayer, isStateOver: false);
                break;
        }
    }

    protected override void OnArrived(PlayerModelData player, bool isOwn) => player.PKShouldPlayArrive[Duel.id] = true;

    private void OnFirstPlayerArrived(PKPlayerModelData firstPlayer) => PlayManager.Ins?.PKOver(Duel, firstPlayer, isStateOver: false);

    private void OnDestinationChanged()
    {
        if (DuelNotices.GoalMoved(bindDataObject!, Self, Goals))
        {
            PointTo(GoalPoint);
        }
    }

    private void OnPlayerJoinIn(PKPlayerModelData joiner) => DuelNotices.Joined(bindDataObject!, joiner, Self);
}
