using Tovan.Core;
using Tovan.Vantorra.GamePlay.Model;
using Tovan.Vantorra.LogicDefines.Consts;
using VantorraV2;

namespace Tovan.Vantorra.GamePlay.Solo;

/// <summary>The player's own duel.</summary>
public sealed class DuelViewSelf : GamePlay.DuelViewSelf
{
    public override void OnInit(PKMatchInfoModelData? data)
    {
        base.OnInit(data);
        this.Listen(EventName.SelfPlayPKWin, () => ShowEnd(MyData, playsFinish: false));
    }

    protected override void OnPKStateChange(int pre, int cur)
    {
        base.OnPKStateChange(pre, cur);
        switch ((PkState)cur)
        {
            case PkState.PkStatePrepare:
                OnNormalDuelStart();
                break;
            case PkState.PkStateRunning:
                Kernel.Event.Invoke(EventName.UPDATE_DUEL_END_TIME, bindDataObject!.StopRunningTimeMs.Value);
                CreateGoalPoint();
                break;
            case PkState.PkStateOver:
                ShowEnd(MyData, playsFinish: false);
                HideGoalPoint();
                break;
        }
    }

    protected override void OnArrived(PlayerModelData player, bool isOwn)
    {
        player.PKShouldPlayArrive[Duel.id] = true;
        if (isOwn)
        {
            ShowEnd(player, playsFinish: true);
        }
    }

    private void OnNormalDuelStart()
    {
        (int source, int target) = bindDataObject!.DuelUids();
        int other = MyData?.Uid.Value == source ? target : source;
        DuelBanner.Show(MyData, PlayManager.Ins?.GetPlayer(other), DestroyToken).Forget();
    }

    private void ShowEnd(PlayerModelData? player, bool playsFinish) => PlayManager.Ins?.PKOver(Duel, player, playsFinish, isStateOver: false);
}
