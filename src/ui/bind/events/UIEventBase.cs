using Tovan.Engine;

namespace QaviBind;

/// <summary>A named event of a screen, seen without its arguments.</summary>
[ContentRecord]
public abstract class UIEventBase
{
    protected UIEventBase()
    {
    }

    protected UIEventBase(string name) => EventName = name;

    /// <summary>The key under which the table holds it.</summary>
    public string EventName { get; set; } = "";

    /// <summary>One entry for each argument.</summary>
    public List<EUIEventParamType> AllEventParamType { get; set; } = [];

    public void SetName(string name) => EventName = name;

    public void RefreshAllEventParamType(IEnumerable<EUIEventParamType> kinds) => AllEventParamType = [.. kinds];

    /// <summary>Drops every subscription. True when the event has ever been asked for one since the last time.</summary>
    public abstract bool Clear();
}
