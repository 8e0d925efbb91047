using Tovan.Vantorra.GamePlay.Model;

namespace Tovan.Vantorra.GamePlay.Minimap;

/// <summary>Around those who race against the own team.</summary>
public sealed class EnemyPkCircleControler : PkCircleControler
{
    protected override IEnumerable<IPkPlayerData>? MembersOf(IPkData duel, int ownTeam) =>
        duel.sourceTeam == ownTeam ? duel.targetPlayers : duel.targetTeam == ownTeam ? duel.sourcePlayers : null;
}
