using Tovan.Engine;
using Tovan.Vantorra.GamingPeripheralSystem;

namespace Tovan.Vantorra.GamePlay;

/// <summary>Line, battery and coins, for the head of a screen.</summary>
public sealed class BatteryPropItem : UIItem
{
    private readonly BatteryItem batteryItem = new();
    private readonly PropItem propItem = new();

    public override void SetRefrence(Transform transform)
    {
        base.SetRefrence(transform);
        batteryItem.SetRefrence(transform.Find("Battery")!);
        propItem.SetRefrence(transform.Find("Coin_Item")!);
    }

    public void Init()
    {
        batteryItem.Init();
        propItem.Init();
    }

    public void Show() => propItem.Show();
}
