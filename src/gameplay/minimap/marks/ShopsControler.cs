using Tovan.Core;
using Tovan.Engine.Minimap;
using Tovan.Vantorra.GamePlay.Enums;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Tovan.Vantorra.GamePlay.Minimap;

/// <summary>The shops. Whoever marks one hides its plain icon below his mark.</summary>
public sealed class ShopsControler : MinimapControler
{
    private readonly IconPairs _icons;

    public ShopsControler() => _icons = new IconPairs(this, "ShopMinimapItem", "ShopBigmapItem", EMarkPointType.Shop);

    public int[] ShopIds => [.. _icons.Small.Keys];

    public override void OnEnable()
    {
        Registry.ListenWhileEnabled(EventName.UI_AddShopMinimapItem, (shop, position) => _icons.Add(shop, position with { Y = 0 }));
        Registry.ListenWhileEnabled(EventName.UI_RemoveShopMinimapItem, _icons.Remove);
        Registry.ListenWhileEnabled(GameplayEvent.CreateMinimapCamera, _icons.SetCamera);
        Registry.ListenWhileEnabled(EventName.MarkPointStateUpdate, _icons.HideMarked);
    }

    public bool TryGetShopMinimapItem(int shop, out MinimapItem? item) => _icons.Small.TryGetValue(shop, out item);

    public bool TryGetShopBigmapItem(int shop, out MinimapItem? item) => _icons.Big.TryGetValue(shop, out item);

    /// <summary>-1 for an icon of something else.</summary>
    public int GetShopId(MinimapItem minimapItem, bool bigMap) => _icons.IdOf(minimapItem, bigMap);
}
