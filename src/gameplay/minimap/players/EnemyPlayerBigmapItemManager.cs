using Tovan.Vantorra.GamePlay.Enums;

namespace Tovan.Vantorra.GamePlay.Minimap;

/// <summary>An opponent on the big map: only while he races against the own side, or is traced.</summary>
public sealed class EnemyPlayerBigmapItemManager : OtherPlayerMapItemBase
{
    public override void Init() => EnemyLooks.Find(_items, ItemAt, "OtherPlayerBigmapItem");

    protected override void Show(EOtherPlayerMinimapItemState state)
    {
        base.Show(state);
        SceneObject.SetActive(state is >= EOtherPlayerMinimapItemState.PkingWithSelf and <= EOtherPlayerMinimapItemState.TracePking);
    }
}
