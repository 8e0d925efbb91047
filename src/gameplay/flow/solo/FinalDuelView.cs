using Tovan.StateSync;
using Tovan.Vantorra.GamePlay.Common;
using Tovan.Vantorra.GamePlay.Model;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Tovan.Vantorra.GamePlay.Solo;

/// <summary>The last race of single drivers.</summary>
public class FinalDuelView : GamePlay.FinalDuelView
{
    public override void OnInit(FinalDuelInfoModelData? data)
    {
        base.OnInit(data);
        if (data is not null)
        {
            data.PendingPlayers.Changed += OnPendingChanged;
        }
    }

    public override void OnRemove()
    {
        if (bindDataObject is not null)
        {
            bindDataObject.PendingPlayers.Changed -= OnPendingChanged;
        }

        base.OnRemove();
    }

    protected override void OnArrived(PlayerModelData player, bool isOwn)
    {
        base.OnArrived(player, isOwn);
        if (isOwn)
        {
            ShowEnd(null);
        }
    }

    /// <summary>Somebody else has arrived.</summary>
    protected virtual void OnOtherArrived(PlayerModelData? player)
    {
        if (player == DataUtils.CurPlayerData)
        {
            // The one whom the player watches: the result comes when the match is over.
            Kernel.Event.Invoke(EventName.SHOW_FINAL_OVER, new OpaqueActionModel.SoloFinalOverEventData { data = bindDataObject, firstPlayer = player });
        }
        else
        {
            ShowEnd(player);
        }
    }

    protected void ShowEnd(PlayerModelData? firstPlayer) =>
        PlayManager.Ins?.FinalOver(bindDataObject, firstPlayer, isFinalDuel: true, isWatchMode: false);

    private void OnPendingChanged(CollectionChange change, int index, int count)
    {
        if (change == CollectionChange.Add && bindDataObject!.PendingPlayers[index].Uid is { } uid && uid != MyData?.Uid.Value)
        {
            OnOtherArrived(DataUtils.GetPlayer(uid));
        }
    }
}
