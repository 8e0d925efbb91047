using Tovan.Vantorra.GamePlay.Common;
using Tovan.Vantorra.GamePlay.Model;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.Network;
using VantorraV2;
using Vector3 = System.Numerics.Vector3;

namespace Tovan.Vantorra.GamePlay.FreeRoam;

/// <summary>A duel by agreement: asked for, prepared, raced, and gone from the state.</summary>
public abstract class DuelView : RaceView<FreeRoamMatchInfoModelData, FreeRoamMatchInfo>
{
    private int _state;

    public override Vector3 GoalPoint => Duel.GetTargetPos();

    protected FreeRoamMatchInfoModelData Duel => bindDataObject!;

    protected override (int Id, int Type) StatisticsKey => (Duel.PkId, 1);

    protected override IEnumerable<int> Racers => Duel.AllPlayers.Select(static racer => racer.Uid.Value);

    protected override long RaceStart => Duel.StateStartTimestampMs;

    protected static DestinationManager? Goals => GamePlay.PlayManager.Ins?.destinationManager;

    public override void OnInit(FreeRoamMatchInfoModelData? data)
    {
        base.OnInit(data);
        if (data is not null)
        {
            data.OnPlayerArrived = OnPlayerArrived;
        }
    }

    public override void OnUpdate(float dt)
    {
        base.OnUpdate(dt);
        if (bindDataObject is { } duel && duel.State != _state)
        {
            int pre = _state;
            _state = duel.State;
            OnPKStateChange(pre, _state);
        }
    }

    public override void OnRemove()
    {
        if (_state == (int)FreeRoamPkState.FreeRoamPkStateRunning)
        {
            Kernel.Event.Invoke(GameplayEvent.DuelOver, Duel);
        }

        DestroyGoalPoint();
        base.OnRemove();
    }

    protected virtual void OnPKStateChange(int pre, int cur)
    {
        if (cur == (int)FreeRoamPkState.FreeRoamPkStateRunning)
        {
            Kernel.Event.Invoke(GameplayEvent.DuelStart, Duel);
        }
    }

    /// <summary>A car has reached the goal, says its client. Whoever has not been there himself reads who it was.</summary>
    protected virtual void OnPlayerArrived(int uid)
    {
        if (PlayerOf(uid) is { } player)
        {
            Tip.Show(Texts.Of("GameFreeRoamPanel.cs_20", player.Nickname));
        }
    }

    protected virtual void CreateGoalPoint() => Goals?.ShowPkDestinationPoint(Duel);

    protected virtual void DestroyGoalPoint() => Goals?.DestroyPkDestinationPoint(Duel);

    protected override bool IsDue(OpaqueActionModel.DuelRequestData request) => request.PKMatchID != 0 && request.PKMatchID == Duel.PkId;

    protected override string TellArrival(PlayerModelData player) =>
        OpaqueActionModel.Write(OpaqueActionModel.DuelArrival, new OpaqueActionModel.DuelInfo { Uid = player.Uid });

    protected override void SendFinish(GameLogicConnection connection, int sourceUid, long timestamp, float seconds, Action<bool, int> onAnswer) =>
        connection.RequestFinishFreeRoamPk(sourceUid, timestamp, seconds, () => onAnswer(true, 200), () => onAnswer(false, 0));

    protected static void SetTitle(int uid, int title) => Kernel.Event.Invoke(EventName.CHANGE_WAYPOINT_PLAYER_UID_BG, uid, title);

    protected static PlayerModelData? PlayerOf(int uid) => DataUtils.GetPlayer(uid);
}
