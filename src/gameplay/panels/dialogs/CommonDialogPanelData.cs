namespace Tovan.Vantorra.GamePlay;

/// <summary>A question with a title.</summary>
public sealed class CommonDialogPanelData
{
    public string Title = "";
    public string Content = "";
    public Action? ConfirmCallback;
    public ConfirmType ConfirmType;
}
