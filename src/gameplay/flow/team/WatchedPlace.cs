using Tovan.Engine;
using Tovan.Vantorra.GamePlay.Model;
using Tovan.Vantorra.LogicDefines.Consts;
using VantorraV2;

namespace Tovan.Vantorra.GamePlay.Team;

/// <summary>What it means to a spectator that the one he watches has got his place.</summary>
internal static class WatchedPlace
{
    private const double SecondsOfFinish = 2;
    private const double SecondsOfDefeat = 3;

    public static async GameTask Show(PlayerModelData watched, int rank, CancellationToken token)
    {
        if (watched is { IsRobot.Value: true, State: CharacterState.CharacterStateFinalDuel })
        {
            await GameTask.Delay(SecondsOfFinish, token);
            if (rank > 0)
            {
                Kernel.Event.Invoke(GameplayEvent.SHOW_TEAM_FINAL_OVER, new OpaqueActionModel.TeamFinalOverEventData { data = PlayManager.Ins?.data.finalDuelData });
            }
        }
        else if (watched.State == CharacterState.CharacterStateEliminated
            && PlayManager.Ins is { } play && watched.Team == play.data.SelfTeam && !play.IsMyTeamSomeoneAlive())
        {
            await GameTask.Delay(SecondsOfDefeat, token);
            play.ShowPlace();
        }
    }
}
