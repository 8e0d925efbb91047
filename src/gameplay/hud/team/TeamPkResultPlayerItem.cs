using System.Globalization;
using Tovan.Core.Extends;
using Tovan.Engine.Interface;
using Tovan.Engine.Maths;

namespace Tovan.Vantorra.GamePlay;

/// <summary>How one driver came through a duel of teams.</summary>
public sealed partial class TeamPkResultPlayerItem
{
    private const string Atlas = "Assets/Vantorra/Qavi/GamePlay/GameHUD/Atlas/Img_operate_";

    private static readonly Colour s_own = Colour.Parse("#207988");
    private static readonly Colour s_other = Colour.Parse("#CE0808");

    /// <param name="isLeft">He drives on the viewer's side.</param>
    public void SetData(TeamBoardRow row, bool isLeft)
    {
        RankNum.Value = row.Rank.ToString(CultureInfo.InvariantCulture);
        RankNum.Colour = isLeft ? s_own : s_other;
        PlayerNickName.Value = row.Nickname;
        Score.Value = row.Score.ToString(CultureInfo.InvariantCulture);
        UIUtils.ShowTimeStringByMs(Time, row.TimeMs);
        TeamIndexBg.SetActive(isLeft);
        if (isLeft)
        {
            UIUtils.ShowTeamIndexIcon(TeamIndexBg, row.Index, UIUtils.TeamIndexSpriteType.Position);
        }

        RankBg.Sprite = Kernel.Inst.Assets?.Load<Sprite>(Atlas + (isLeft ? "buleRankingBG.png" : "RedRankingBG.png"));
    }
}
