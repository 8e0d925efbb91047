using Tovan.Vantorra.GamePlay.Common;
using Tovan.Vantorra.GamePlay.Model;

namespace Tovan.Vantorra.GamePlay;

/// <summary>A racer of the other side.</summary>
public sealed partial class TeamPkVsEnemyPlayerItem
{
    public void SetData(IPkPlayerData pkModelData)
    {
        if (DataUtils.GetPlayer(pkModelData.uid) is { } player)
        {
            RacerPlate.Show(player, PlayerNickName, CarName, CarLevel, Bg);
        }
    }
}
