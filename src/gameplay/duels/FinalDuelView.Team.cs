using Tovan.Vantorra.GamePlay.Model;
using Tovan.Vantorra.LogicDefines.Consts;
using VantorraV2;

namespace Tovan.Vantorra.GamePlay.Team;

/// <summary>The last race of teams.</summary>
public sealed class FinalDuelView : GamePlay.FinalDuelView
{
    protected override void OnFinalDuelStateChange(int pre, int cur)
    {
        switch ((FinalState)cur)
        {
            case FinalState.FinalStatePrepare:
                FinalDuelPrepare();
                break;
            case FinalState.FinalStateRunning:
                Kernel.Event.Invoke(EventName.SHOW_TEAM_FINAL_PREPARE);
                Kernel.Event.Invoke(GameplayEvent.FinalDuelStart, bindDataObject!);
                CreateGoalPoint();
                break;
            case FinalState.FinalStateFinish:
                HideGoalPoint();
                ShowEnd(null);
                Kernel.Event.Invoke(GameplayEvent.FinalDuelOver, bindDataObject!);
                break;
        }
    }

    protected override void FinalDuelPrepare()
    {
        ClearRoad();
        Kernel.Event.Invoke(EventName.SHOW_TEAM_FINAL_COUNT_DOWN, bindDataObject!.RunningTimeMs.Value);
        PlayDueAudio(bindDataObject.RunningTimeMs).Forget();
    }

    protected override void ShowEnd(PlayerModelData? firstPlayer) => PlayManager.Ins?.FinalOver(bindDataObject, firstPlayer, isFinalDuel: true);
}
