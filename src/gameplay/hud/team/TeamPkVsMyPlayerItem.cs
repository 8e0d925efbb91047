using Tovan.Vantorra.GamePlay.Common;
using Tovan.Vantorra.GamePlay.Model;

namespace Tovan.Vantorra.GamePlay;

/// <summary>A racer of the viewer's side.</summary>
public sealed partial class TeamPkVsMyPlayerItem
{
    public void SetData(IPkPlayerData pkModelData)
    {
        if (DataUtils.GetPlayer(pkModelData.uid) is { } player)
        {
            UIUtils.ShowTeamIndexIcon(TeamIndexBg, player.Index, UIUtils.TeamIndexSpriteType.Teammate);
            RacerPlate.Show(player, PlayerNickName, CarName, CarLevel, Bg);
        }
    }
}
