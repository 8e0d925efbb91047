using Tovan.Vantorra.GamePlay.Model;
using Tovan.Vantorra.LogicDefines.Consts;
using VantorraV2;

namespace Tovan.Vantorra.GamePlay.Team;

/// <summary>A duel without the player. He may watch it, or join it; then it is shown as his own.</summary>
public sealed class DuelViewOther : GamePlay.DuelViewOther
{
    /// <summary>From whose side the duel is seen.</summary>
    private PlayerModelData? Viewer => IsBeingWatched() ? CurWatchPlayerData() : MyData;

    private int ViewerUid => Viewer?.Uid ?? 0;

    private bool IsOwnTeams => MyData is { } self && bindDataObject!.ContainsTeam(self.Team);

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
        data.OnPlayerArrived = OnPlayerArrived;
    }

    public override void OnRemove()
    {
        if (bindDataObject is { } data)
        {
            data.OnDestinationChanged -= OnDestinationChanged;
            data.OnPlayerJoinIn -= OnPlayerJoinIn;
            data.OnFirstPlayerArrived -= OnFirstPlayerArrived;
            data.OnPlayerArrived = null;
        }

        base.OnRemove();
    }

    protected override void OnDataUpdate(PKMatchInfoModelData data)
    {
        base.OnDataUpdate(data);
        Kernel.Event.Invoke(GameplayEvent.TeammateDuelInfoUpdate, Duel);
    }

    protected override void OnPKStateChange(int pre, int cur)
    {
        base.OnPKStateChange(pre, cur);
        Kernel.Event.Invoke(GameplayEvent.OtherPkStateChange, Duel);
        switch ((PkState)cur)
        {
            case PkState.PkStatePrepare when IsBeingWatched():
                Kernel.Event.Invoke(GameplayEvent.SHOW_TEAMPK_BANNER, Duel);
                break;
            case PkState.PkStateRunning:
                CreateGoalPoint();
                break;
            case PkState.PkStateOver:
                HideGoalPoint();
                PlayManager.Ins?.PKOver(Duel, bindDataObject!.firstArrivedPlayer, isStateOver: false);
                break;
        }
    }

    protected override void CreateGoalPoint()
    {
        if (IsBeingWatched() || IsOwnTeams)
        {
            base.CreateGoalPoint();
        }
        else
        {
            HideGoalPoint();
        }
    }

    protected override void OnArrived(PlayerModelData player, bool isOwn) => player.PKShouldPlayArrive[Duel.id] = true;

    private void OnFirstPlayerArrived(PKPlayerModelData firstPlayer) => PlayManager.Ins?.PKOver(Duel, firstPlayer, isStateOver: false);

    private void OnPlayerJoinIn(PKPlayerModelData joiner)
    {
        DuelNotices.Joined(bindDataObject!, joiner, ViewerUid);
        if (joiner.Uid == MyData?.Uid.Value)
        {
            // It is his own from now on: the view of those who race takes this one's place.
            _controller!.ViewManager.CreateViewByDataObject(DataType.DuelInfo, bindDataObject!, Duel.id);
        }
    }

    private void OnDestinationChanged() => DuelNotices.GoalMoved(bindDataObject!, ViewerUid, Goals);

    private void OnPlayerArrived(Pid pid)
    {
        if (IsBeingWatched(pid) && CurWatchPlayerData() is { } watched && GetPKPlayer(watched.Uid) is { } racer)
        {
            Kernel.Event.Invoke(GameplayEvent.SHOW_TEAMPK_ARRIVE, Duel, racer);
        }
    }
}
