using Qavi;
using Tovan.Core.Extends;
using Tovan.Engine;

namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>The bar above a screen of the garage or of the boards: the way back, and the player's coins.</summary>
public sealed class CommonTopBar
{
    public CommonTopBar(RectTransform rectTransform, Action? onClose)
    {
        OwnerRectTransform = rectTransform;
        OnCloseAction = onClose;
        BtnClose = rectTransform.GetComponentFromChild<TovanButton>("Btn_Close");
        BtnClose?.Clicked.Add(OnCloseClick);
        if (rectTransform.Find("TitleBar/BatteryPropItem") is { } status)
        {
            BatteryPropItem.At(status);
        }
    }

    public RectTransform OwnerRectTransform { get; }

    public TovanButton? BtnClose { get; }

    public Action? OnCloseAction { get; set; }

    public void OnCloseClick() => OnCloseAction?.Invoke();
}
