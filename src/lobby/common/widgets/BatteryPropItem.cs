using Tovan.Engine;
using Tovan.Vantorra.GamePlay;

namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>Network, battery and coins in the corner of a lobby screen.</summary>
public sealed class BatteryPropItem : UIItem
{
    public BatteryItem batteryItem { get; } = new();

    public PropItem propItem { get; } = new();

    /// <summary>Bound and filled at once; it needs no farewell.</summary>
    public static BatteryPropItem At(Transform transform)
    {
        BatteryPropItem made = new();
        made.SetRefrence(transform);
        made.Init();
        return made;
    }

    public override void SetRefrence(Transform transform)
    {
        base.SetRefrence(transform);
        BatteryPropItemParts parts = new(transform);
        batteryItem.SetRefrence(parts.Battery.Root);
        propItem.SetRefrence(parts.Coin_Item.Root);
    }

    public void Init()
    {
        batteryItem.Init();
        propItem.Init();
    }

    public void Show() => propItem.Show();
}
