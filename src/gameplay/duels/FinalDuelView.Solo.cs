using Tovan.Vantorra.GamePlay.Common;
using Tovan.Vantorra.GamePlay.Model;
using VantorraV2;

namespace Tovan.Vantorra.GamePlay.Solo;

/// <summary>The last race of single drivers.</summary>
public sealed class FinalDuelView : GamePlay.FinalDuelView
{
    protected override void OnFinalDuelStateChange(int pre, int cur)
    {
        base.OnFinalDuelStateChange(pre, cur);
        if (pre == (int)FinalState.FinalStateRunning && cur == (int)FinalState.FinalStateFinish && bindDataObject!.PendingPlayers.Count == 0)
        {
            // Nobody has reached the goal: the distances to it have decided, and nothing else would say so.
            ShowEnd(null);
        }
    }

    protected override void OnOtherArrived(PlayerModelData? player)
    {
        if (player == DataUtils.CurPlayerData)
        {
            // The one whom the player watches: the result comes when the match is over.
            PlayManager.Ins?.TellFinal(bindDataObject, player);
        }
        else
        {
            ShowEnd(player);
        }
    }

    protected override void ShowEnd(PlayerModelData? firstPlayer) =>
        PlayManager.Ins?.FinalOver(bindDataObject, firstPlayer, isFinalDuel: true, isWatchMode: false);
}
