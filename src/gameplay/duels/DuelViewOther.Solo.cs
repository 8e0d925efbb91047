using Tovan.Vantorra.GamePlay.Model;
using VantorraV2;

namespace Tovan.Vantorra.GamePlay.Solo;

/// <summary>A duel that the player at most watches.</summary>
public sealed class DuelViewOther : GamePlay.DuelViewOther
{
    public override void OnInit(PKMatchInfoModelData? data)
    {
        base.OnInit(data);
        if (data is not null)
        {
            data.OnPlayerArrived = OnPlayerArrived;
        }
    }

    protected override void CreateGoalPoint()
    {
        if (IsBeingWatched())
        {
            base.CreateGoalPoint();
        }
        else
        {
            HideGoalPoint();
        }
    }

    protected override void OnPKStateChange(int pre, int cur)
    {
        base.OnPKStateChange(pre, cur);
        if (!IsBeingWatched())
        {
            HideGoalPoint();
            return;
        }

        switch ((PkState)cur)
        {
            case PkState.PkStatePrepare:
                (int source, int target) = bindDataObject!.DuelUids();
                DuelBanner.Show(PlayManager.Ins?.GetPlayer(source), PlayManager.Ins?.GetPlayer(target), DestroyToken).Forget();
                break;
            case PkState.PkStateRunning:
                CreateGoalPoint();
                break;
            case PkState.PkStateOver:
                PlayManager.Ins?.PKOver(Duel, CurWatchPlayerData(), isPlayFinishAnimation: false, isStateOver: false);
                HideGoalPoint();
                break;
        }
    }

    private void OnPlayerArrived(Pid pid)
    {
        if (IsBeingWatched(pid))
        {
            PlayManager.Ins?.PKOver(Duel, PlayManager.Ins.GetPlayer(pid), isPlayFinishAnimation: true, isStateOver: false);
        }
    }
}
