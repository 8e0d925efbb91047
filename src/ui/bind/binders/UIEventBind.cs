using QaviFramework;
using Tovan.Engine;

namespace QaviBind;

/// <summary>Turns what a player does with a control into a named event of its screen. The event table binds it.</summary>
public abstract class UIEventBind : Component
{
    private UIBindEventTable? m_EventTable;
    private string m_EventName = "";
    private UIEventBase? m_UIEvent;
    private bool m_Binded;

    /// <summary>The nearest one above when the layout names none.</summary>
    public UIBindEventTable? EventTable
    {
        get => m_EventTable;
        set => m_EventTable = value;
    }

    public string EventName
    {
        get => m_EventName;
        set => m_EventName = value;
    }

    /// <summary>None until it is bound, or when the table has no event of that name.</summary>
    protected UIEventBase? UIEvent => m_UIEvent;

    /// <param name="refresh">Bind anew what is bound already.</param>
    public void Initialize(bool refresh)
    {
        if (refresh || !m_Binded)
        {
            m_Binded = true;
            OnRefreshEvent();
        }
    }

    public void OnRefreshEvent()
    {
        RefreshEventTable();
        RefreshEventName();
        m_UIEvent = GetEvent(m_EventName);
        RefreshEventName();
        RefreshBind();
    }

    public UIEventBase? GetEvent(string? eventName)
    {
        if (string.IsNullOrEmpty(eventName))
        {
            return null;
        }

        if (!m_EventTable)
        {
            Logger.LogErrorContext(this, Name + " 事件表==ull 请检查");
            return null;
        }

        if (m_EventTable.FindEvent(eventName) is { } found)
        {
            return found;
        }

        Logger.LogErrorContext(this, Name + "没找到这个事件 " + eventName + " 请检查配置");
        return null;
    }

    public void RefreshEventName() => m_EventName = m_UIEvent?.EventName ?? m_EventName;

    public void RefreshEventTable()
    {
        if (!m_EventTable)
        {
            m_EventTable = this.GetComponentInParentHard<UIBindEventTable>();
        }
    }

    /// <summary>An event that fits, for screens whose layout names it here only.</summary>
    internal UIEventBase? MakeEvent() => UIEventBaseHelper.CreatorUIEventBase(m_EventName, GetFilterParamType());

    /// <summary>The arguments that an event must have to be chosen for this binder.</summary>
    protected abstract IReadOnlyList<EUIEventParamType> GetFilterParamType();

    protected virtual void RefreshBind()
    {
    }
}
