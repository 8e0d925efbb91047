using Tovan.Engine;

namespace Tovan.Core;

/// <summary>Clears the shown reminders when the player comes back to the game.</summary>
public sealed class NotifyMono : Component
{
    protected override void OnAppFocus(bool focused)
    {
        if (focused)
        {
            NotifyMgr.Notifyer?.ClearAllDisplayed();
        }
    }
}
