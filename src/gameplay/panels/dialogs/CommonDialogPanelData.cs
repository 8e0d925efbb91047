namespace Tovan.Vantorra.GamePlay;

/// <summary>A question with a title.</summary>
public sealed class CommonDialogPanelData
{
    public string Title = "";
    public string Content = "";
    public Action? ConfirmCallback;
    public ConfirmType ConfirmType;

    /// <summary>Once it says no, nobody needs an answer any more, and the question goes. None for one that waits.</summary>
    public Func<bool>? IsWanted;
}
