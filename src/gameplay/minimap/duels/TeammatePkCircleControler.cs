using Tovan.Vantorra.GamePlay.Model;

namespace Tovan.Vantorra.GamePlay.Minimap;

/// <summary>Around the racing team mates. Where everybody may join, it draws the opponents' circles as well, on the small map.</summary>
public sealed class TeammatePkCircleControler : PkCircleControler
{
    public override void UpdateIntervalS()
    {
        base.UpdateIntervalS();
        if (joinPKTargetMode == 0)
        {
            Draw(isBig: false, Registry.GetMinimapControler<EnemyPkCircleControler>());
        }
    }

    protected override IEnumerable<IPkPlayerData>? MembersOf(IPkData duel, int ownTeam) =>
        duel.sourceTeam == ownTeam ? duel.sourcePlayers : duel.targetTeam == ownTeam ? duel.targetPlayers : null;
}
