using Tovan.Core.Utils;
using Tovan.Engine.Behaviour;
using Tovan.Vantorra.GamePlay.Common;
using Tovan.Vantorra.Network;

namespace Tovan.Vantorra.GamePlay.AI;

/// <summary>Asks to enter the duel of a player, while it can still be entered.</summary>
public sealed class JoinPK : ChooseTask
{
    /// <summary>A uid.</summary>
    public Parameter<int> target { get; set; } = new();

    protected override bool Choose()
    {
        int self = AiId;
        if (DataUtils.GetPlayer(self) is not { } player
            || DataUtils.configData is not { } config || config.JoinPkMode == 0
            || GamePlay.Team.PlayManager.Ins?.GetClosedPKMatchInfoByTeam(player.Team, player.Position.Position.ToVector3()) is not { } duel
            || duel.ContainsUid(self) || !duel.ContainsUid(target.Value)
            || duel.JoinPkTimeMs - TimeUtil.GetServerTimestamp() < 1)
        {
            return false;
        }

        GameLogicConnection.Inst?.RequestJoinPK(duel.Id, self, null, null);
        return true;
    }
}
