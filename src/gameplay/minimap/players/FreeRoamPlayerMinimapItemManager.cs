using Tovan.Engine.Interface;
using Tovan.Vantorra.Car;
using Tovan.Vantorra.GamePlay.Enums;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Tovan.Vantorra.GamePlay.Minimap;

/// <summary>Another player in free roam on the small map.</summary>
public sealed class FreeRoamPlayerMinimapItemManager() : FreeRoamPlayerItemManager("Minimap")
{
    private FreeRoamPlayerBigmapItemManager? _bigmapItemManager;

    public void LinkBigMapItem(FreeRoamPlayerBigmapItemManager itemManager) => _bigmapItemManager = itemManager;

    public override void SetState(EOtherPlayerMinimapItemState state)
    {
        if (_bigmapItemManager is { IsDestroyed: false } big)
        {
            big.SetState(state);
        }

        base.SetState(state);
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
