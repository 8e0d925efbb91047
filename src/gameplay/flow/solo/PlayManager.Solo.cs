using Tovan.Engine;
using Tovan.Vantorra.GamePlay.Common;
using Tovan.Vantorra.GamePlay.Model;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Tovan.Vantorra.GamePlay.Solo;

/// <summary>How races and the match end when everybody drives for himself.</summary>
public class PlayManager : BattlePlayManager
{
    /// <summary>0 before the last race has ended for anybody.</summary>
    private int _finalToldOf;

    /// <summary>None while another mode is played.</summary>
    public static new PlayManager? Ins => GamePlay.PlayManager.Ins as PlayManager;

    public new DataManager data => (DataManager)base.data;

    public PlayerModelData? GetPlayerByTeam(int team) => data.PlayerTeams.GetValueOrDefault(team);

    /// <param name="duel">None when the player is out without one.</param>
    /// <param name="selfPlayer">Whose view of the duel is shown.</param>
    /// <param name="isStateOver">The player has nothing more to drive.</param>
    public void PKOver(IPkData? duel, PlayerModelData? selfPlayer, bool isPlayFinishAnimation, bool isStateOver)
    {
        Show().Forget();

        async GameTask Show()
        {
            if (duel is not null)
            {
                await ShowDuelEnd(duel, selfPlayer, () => Kernel.Event.Invoke(GameplayEvent.SHOW_PK_FINISH, duel, selfPlayer!, isPlayFinishAnimation));
            }

            if (isStateOver)
            {
                await ShowResult(mayWatch: true);
            }
        }
    }

    /// <param name="firstPlayer">Who arrived, if it was somebody else.</param>
    public void FinalOver(FinalDuelInfoModelData? final, PlayerModelData? firstPlayer, bool isFinalDuel, bool isWatchMode) =>
        ShowResult(isWatchMode, () => isFinalDuel ? ShowFinal(final, firstPlayer) : GameTask.Completed).Forget();

    /// <summary>Shows how the last race ends for the one on whom the camera is, once.</summary>
    public void TellFinal(FinalDuelInfoModelData? final, PlayerModelData? firstPlayer)
    {
        if (DataUtils.CurPlayerData is { } shown && shown.Uid != _finalToldOf && new MatchScreens(controller).IsDisplayShown())
        {
            _finalToldOf = shown.Uid;
            Kernel.Event.Invoke(GameplayEvent.SHOW_FINAL_OVER, new OpaqueActionModel.SoloFinalOverEventData { data = final, firstPlayer = firstPlayer });
        }
    }

    protected override void StartEnd(FinalDuelInfoModelData? final)
    {
        if (IsFinalDecided(final))
        {
            FinalOver(final, null, isFinalDuel: true, isWatchMode: false);
        }
        else
        {
            PlayerModelData? current = DataUtils.CurPlayerData;
            PKOver(current is null ? null : GetPKMatchInfoModelData(current.Uid), current, isPlayFinishAnimation: false, isStateOver: true);
        }
    }

    private async GameTask ShowFinal(FinalDuelInfoModelData? final, PlayerModelData? firstPlayer)
    {
        TellFinal(final, firstPlayer);
        await GameTask.Until(static () => (DataUtils.CurPlayerData ?? DataUtils.MyData)?.Rank.Value > 0, ExitToken);
        await Fates.UntilTold(ExitToken);
    }
}
