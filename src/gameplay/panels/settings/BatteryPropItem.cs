using Tovan.Engine;

namespace Tovan.Vantorra.GamePlay;

/// <summary>Line, battery and coins, for the head of a screen.</summary>
public sealed class BatteryPropItem
{
    private readonly BatteryItem batteryItem = new();
    private readonly PropItem propItem = new();

    public void SetRefrence(Transform battery, Transform coins)
    {
        batteryItem.SetRefrence(battery);
        propItem.SetRefrence(coins);
    }

    public void Init()
    {
        batteryItem.Init();
        propItem.Init();
    }

    public void Show() => propItem.Show();
}
