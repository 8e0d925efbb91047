namespace Vantorra.Logic;

/// <summary>The sounds that most controls and screens share.</summary>
public static class ControlSounds
{
    public const string Click = "event:/Ui/System_Click_Common";
    public const string ClickClose = "event:/Ui/System_Click_Close";
    public const string ToastOpen = "event:/Ui/System_Toast_Open";
    public const string WindowOpen = "event:/Ui/System_Window_Open";
    public const string PanelOpen = "event:/Ui/System_Interface_Open";
    public const string PanelClose = "event:/Ui/System_Interface_Close";
}
