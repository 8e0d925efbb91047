namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>What a small dialogue asks.</summary>
public sealed class CommonConfirmSmallPanelParam
{
    public string Content = "";
    public Action? ConfirmCallback;
    public Action? CancelCallback;
}
