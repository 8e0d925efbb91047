using Tovan.Vantorra.GamePlay.Common;
using Tovan.Vantorra.GamePlay.Model;
using VantorraV2;

namespace Tovan.Vantorra.GamePlay;

/// <summary>Who begins where: tells the player when a team mate has chosen a place, or another one.</summary>
public class BornInfoView : BaseView<BornInfoModelData, BornInfo>
{
    /// <summary>By uid: the cell chosen last.</summary>
    private readonly Dictionary<int, int> _teammateSelectDic = [];

    protected override void OnDataUpdate(BornInfoModelData data)
    {
        base.OnDataUpdate(data);
        if (InLoading() && DataUtils.MyData is { } self)
        {
            TellChoices(data, self);
        }
    }

    private void TellChoices(BornInfoModelData data, PlayerModelData self)
    {
        foreach (BornAreaInfoModelData area in data.AreaList)
        {
            foreach (int uid in area.InAreaUids)
            {
                if (uid == self.Uid || DataUtils.GetPlayer(uid) is not { } player || player.Team != self.Team)
                {
                    continue;
                }

                int cell = area.Idx;
                if (!_teammateSelectDic.TryGetValue(uid, out int before))
                {
                    Tell("GameSelectBornPanel.cs_2", player);
                }
                else if (before != cell)
                {
                    Tell("GameSelectBornPanel.cs_1", player);
                }

                _teammateSelectDic[uid] = cell;
            }
        }
    }

    private static void Tell(string term, PlayerModelData player) => Tip.Show(Texts.Of(term, player.Nickname));
}
