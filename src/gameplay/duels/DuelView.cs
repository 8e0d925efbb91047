using Tovan.Vantorra.GamePlay.Common;
using Tovan.Vantorra.GamePlay.Model;
using Tovan.Vantorra.LogicDefines.Consts;
using VantorraV2;
using Vector3 = System.Numerics.Vector3;

namespace Tovan.Vantorra.GamePlay;

/// <summary>A duel: its mark in the world, its beginning and its end.</summary>
public abstract class DuelView : RaceView<PKMatchInfoModelData, PKMatchInfo>
{
    private int lastState;

    public override Vector3 GoalPoint => bindDataObject?.GetTargetPos() ?? default;

    protected override long RaceStart => bindDataObject!.StartRunningTimeMs;

    /// <summary>The duel as events carry it: battles and free roam alike.</summary>
    protected IPkData Duel => bindDataObject!;

    protected DestinationManager? Goals => PlayManager.Ins?.destinationManager;

    public override void OnUpdate(float dt)
    {
        base.OnUpdate(dt);
        if (bindDataObject is { } duel && duel.State != lastState)
        {
            int pre = lastState;
            lastState = duel.State;
            OnPKStateChange(pre, lastState);
        }
    }

    public override void OnRemove()
    {
        if (lastState == (int)PkState.PkStateRunning && PlayManager.Ins?.IsDecided(Duel, null) == true)
        {
            // It has ended while the line was broken. For whoever joins it, only another view takes this one's place.
            Kernel.Event.Invoke(GameplayEvent.DuelOver, Duel);
        }

        DestroyGoalPoint();
        base.OnRemove();
    }

    public bool IsBeingWatched() => CarManager.Instance?.Watching.IsTheDuelBeingWatched(bindDataObject!) == true;

    public bool IsBeingWatched(Pid pid) => CarManager.Instance?.Watching.IsThePlayerBeingWatched(pid) == true;

    public PKPlayerModelData? GetPKPlayer(int uid) => bindDataObject?.GetPkPlayer(uid);

    protected virtual void OnPKStateChange(int pre, int cur)
    {
        switch ((PkState)cur)
        {
            case PkState.PkStateRunning:
                Kernel.Event.Invoke(GameplayEvent.DuelStart, Duel);
                break;
            case PkState.PkStateOver:
                Kernel.Event.Invoke(GameplayEvent.DuelOver, Duel);
                break;
        }
    }

    protected override (int Id, int Type) StatisticsKey => (Duel.id, 1);

    protected override IEnumerable<int> Racers => bindDataObject!.AllPlayers.Select(static racer => racer.Uid.Value);

    protected virtual void CreateGoalPoint()
    {
        NotifyOnDuelBegin();
        Goals?.ShowPkDestinationPoint(Duel);
    }

    protected virtual void HideGoalPoint() => Goals?.HidePkDestinationPoint(Duel);

    protected virtual void DestroyGoalPoint()
    {
        Goals?.DestroyPkDestinationPoint(Duel);
        NotifyOnDuelEnd();
    }

    protected override bool IsDue(OpaqueActionModel.DuelRequestData request) =>
        request.PKMatchID != 0 && request.PKMatchID == bindDataObject!.Id && DataUtils.finalDuelData?.State.Value != (int)FinalState.FinalStateRunning;

    protected override string TellArrival(PlayerModelData player) =>
        OpaqueActionModel.Write(OpaqueActionModel.DuelArrival, new OpaqueActionModel.DuelInfo { Pid = player.Pid });
}
