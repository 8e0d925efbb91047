using Tovan.Vantorra.Config;
using Tovan.Vantorra.GamePlay.Common;
using Tovan.Vantorra.GamePlay.Model;
using Tovan.Vantorra.LogicDefines.Enums;
using VantorraV2;
using Vector3 = System.Numerics.Vector3;

namespace Tovan.Vantorra.GamePlay;

/// <summary>Whether the player may challenge somebody now, and whom. The server goes by the same rules, so whoever offers or recommends a challenge asks here.</summary>
public static class Challenges
{
    /// <summary>Metres.</summary>
    private static float Range => (DataUtils.configData?.DuelRange.Value ?? 0) / 1000f;

    /// <summary>The uid of the nearest rival ahead who can be challenged; 0 for nobody.</summary>
    public static int Target()
    {
        if (DataUtils.GameMode == GameMode.FreeRoam)
        {
            return FreeRoam.DriversAhead.ToDuel();
        }

        return MayChallenge() && CarManager.Instance is { } cars && cars.TryGetTheClosestPlayerInCarFrustum(Range, out PlayerView? rival) ? rival!.Uid() : 0;
    }

    /// <summary>This rival can be challenged as soon as he is ahead.</summary>
    public static bool IsInReach(int rival) =>
        MayChallenge() && DataUtils.GetPlayer(rival) is { } other && IsFree(other) && other.GetView() is { } view && view.IsInSight()
        && CarManager.Instance?.selfPlayerView is { } self && Vector3.Distance(self.Pos(), view.Pos()) < Range && !AreParted(self.Pos(), view.Pos());

    /// <summary>One is down in a gorge and the other above, or it lies between them: no goal would be fair to both.</summary>
    public static bool AreParted(Vector3 one, Vector3 other) => Kernel.Inst.GetModule<IGameplayConfig>()?.Gorges is { } gorges && Gorge.Parts(gorges, one, other);

    /// <summary>At his wheel, in no race, and at peace with everybody: after a duel there is peace for as long as it is listed.</summary>
    public static bool IsFree(PlayerModelData player) =>
        player.IsAlive() && player.OnlineState == (int)OnlineState.OnlineStateConnected && player.State == CharacterState.CharacterStateIdle && PlayManager.Ins?.GetPKMatchInfoModelData(player.Uid) is null;

    /// <summary>The fast mode has no duels. Where mates can be helped, that is offered instead.</summary>
    private static bool MayChallenge() =>
        DataUtils.currentGameState == (int)GameState.Running && !DataUtils.GameMode.IsSoloFast() && DataUtils.MyData is { } self && IsFree(self)
        && Team.PlayManager.Ins?.GetClosedPKMatchInfoByTeam(self.Team, self.Position.Position.ToVector3()) is null;
}
