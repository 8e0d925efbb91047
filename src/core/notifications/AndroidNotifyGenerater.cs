using Tovan.Engine;

namespace Tovan.Core;

/// <summary>Plans reminders with the system's notification service, in a channel of the game's own.</summary>
public sealed class AndroidNotifyGenerater : NotifyGenerater
{
    private const string _channelId = "bubbleId";

    public AndroidNotifyGenerater() => ResetNotify();

    public void ResetNotify()
    {
        NotifyNumber = 0;
        LocalNotifications.CancelAll();
        LocalNotifications.SetChannel(_channelId, "bubbleName", "Generic notifications");
    }

    public override void GenerateIntervalNotify(NotifyInfo info) => LocalNotifications.Schedule(info.Title, info.Text, GetNextTime(info));

    public override void ClearAllDisplayed() => LocalNotifications.ClearShown();
}
