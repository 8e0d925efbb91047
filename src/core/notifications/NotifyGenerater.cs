namespace Tovan.Core;

/// <summary>Hands reminders to the system; this one hands over none.</summary>
public class NotifyGenerater
{
    public int NotifyNumber { get; set; }

    public virtual void Dispose()
    {
    }

    public virtual void GenerateIntervalNotify(NotifyInfo info)
    {
    }

    public virtual void GenerateCalendarNotify(NotifyInfo info)
    {
    }

    /// <summary>Takes away what is shown; what is planned stays.</summary>
    public virtual void ClearAllDisplayed()
    {
    }

    /// <summary>Local time at which a reminder planned now is due.</summary>
    public DateTime GetNextTime(NotifyInfo info) => DateTime.Now + new TimeSpan(info.Day, info.Hour, info.Minute, info.Second);
}
