using Tovan.Vantorra.GamePlay.Common;
using Tovan.Vantorra.GamePlay.Model;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Tovan.Vantorra.GamePlay.Solo;

/// <summary>The last race of single drivers.</summary>
public sealed class FinalDuelView : GamePlay.FinalDuelView
{
    protected override void OnOtherArrived(PlayerModelData? player)
    {
        if (player == DataUtils.CurPlayerData)
        {
            // The one whom the player watches: the result comes when the match is over.
            Kernel.Event.Invoke(GameplayEvent.SHOW_FINAL_OVER, new OpaqueActionModel.SoloFinalOverEventData { data = bindDataObject, firstPlayer = player });
        }
        else
        {
            ShowEnd(player);
        }
    }

    protected override void ShowEnd(PlayerModelData? firstPlayer) =>
        PlayManager.Ins?.FinalOver(bindDataObject, firstPlayer, isFinalDuel: true, isWatchMode: false);
}
