using Tovan.Vantorra.GamePlay.Common;

namespace Vantorra.Logic.Tutorial;

/// <summary>A goal that the player has marked himself, in the colour of the first seat.</summary>
public sealed class TutorialMarkMinimapItemCtrl : TutorialMinimapItemCtrl
{
    protected override void CreateMinimapItems()
    {
        base.CreateMinimapItems();
        if (MinimapItem is { } small && BigmapItem is { } big)
        {
            small.Sprite = big.Sprite = Tovan.Vantorra.GamePlay.UIUtils.GetTeamIndexIcon(1, Tovan.Vantorra.GamePlay.UIUtils.TeamIndexSpriteType.Dest);
        }
    }
}
