namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>The bar above a screen of the garage or of the boards: the way back, and the player's coins.</summary>
public sealed class CommonTopBar
{
    public CommonTopBar(TopBarParts parts, Action? onClose)
    {
        OnCloseAction = onClose;
        parts.Btn_Close.Clicked.Add(OnCloseClick);
        BatteryPropItem.At(parts.BatteryPropItem.Root);
    }

    public Action? OnCloseAction { get; set; }

    public void OnCloseClick() => OnCloseAction?.Invoke();
}
