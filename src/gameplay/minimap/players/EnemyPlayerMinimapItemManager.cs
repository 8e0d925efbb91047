using Tovan.Engine.Interface;
using Tovan.Vantorra.Car;
using Tovan.Vantorra.GamePlay.Enums;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Tovan.Vantorra.GamePlay.Minimap;

/// <summary>An opponent on the small map. His icon on the big one looks the same.</summary>
public sealed class EnemyPlayerMinimapItemManager : OtherPlayerMapItemBase
{
    private EnemyPlayerBigmapItemManager? _bigmapItemManager;

    public void LinkBigMapItem(EnemyPlayerBigmapItemManager? itemManager) => _bigmapItemManager = itemManager;

    public override void Init() => EnemyLooks.Find(_items, ItemAt, "OtherPlayerMinimapItem");

    public override void SetState(EOtherPlayerMinimapItemState state)
    {
        base.SetState(state);
        if (_bigmapItemManager is { IsDestroyed: false } big)
        {
            big.SetState(state);
        }
    }

    public override void SetMinimapItemSprite(EOtherPlayerMinimapItemState state, Sprite sp)
    {
        base.SetMinimapItemSprite(state, sp);
        if (_bigmapItemManager is { IsDestroyed: false } big)
        {
            big.SetMinimapItemSprite(state, sp);
        }
    }

    protected override void OnEnabled() => Tell(isShown: true);

    protected override void OnDisabled() => Tell(isShown: false);

    private void Tell(bool isShown)
    {
        if (SceneObject.GetComponentInParent<ICar>(includeInactive: true) is { } car)
        {
            Kernel.Event.Invoke(GameplayEvent.ON_ENEMY_MINIMAP_ITEM_CHANGE, isShown, car);
        }
    }
}
