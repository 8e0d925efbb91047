using Tovan.Vantorra.GamePlay;

namespace Vantorra.Logic.Tutorial;

/// <summary>The goal of a duel, in the player's colour.</summary>
public sealed class TutorialMarkMinimapItemCtrl : TutorialMinimapItemCtrl
{
    protected override void CreateMinimapItems()
    {
        base.CreateMinimapItems();
        MinimapItem?.Sprite = BigmapItem?.Sprite = UIUtils.GetTeamIndexIcon(1, UIUtils.TeamIndexSpriteType.Dest);
    }
}
