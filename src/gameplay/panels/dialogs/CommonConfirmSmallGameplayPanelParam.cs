namespace Tovan.Vantorra.GamePlay;

/// <summary>A question with yes and no.</summary>
public sealed class CommonConfirmSmallGameplayPanelParam
{
    public string Content = "";
    public Action? ConfirmCallback;
}
