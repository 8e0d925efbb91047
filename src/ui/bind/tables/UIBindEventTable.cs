using QaviFramework;
using Tovan.Engine;

namespace QaviBind;

/// <summary>The named events of a screen resource. It binds all event binders below it, up to the roots of nested resources.</summary>
public sealed class UIBindEventTable : Component
{
    private Dictionary<string, UIEventBase> m_EventDic = [];

    /// <summary>Filled by the layout; empty once the table is destroyed.</summary>
    public Dictionary<string, UIEventBase> EventDic
    {
        get => m_EventDic;
        set => m_EventDic = value;
    }

    /// <summary>An unknown name gives none without a word.</summary>
    public UIEventBase? FindEvent(string? eventName)
    {
        if (string.IsNullOrEmpty(eventName))
        {
            Logger.LogError("空的事件名称  请检查");
            return null;
        }

        return m_EventDic.GetValueOrDefault(eventName);
    }

    /// <exception cref="InvalidCastException">The event has other arguments.</exception>
    public T? FindEvent<T>(string eventName) where T : UIEventBase => (T?)FindEvent(eventName);

    public bool ClearEvent(string eventName)
    {
        if (m_EventDic.TryGetValue(eventName, out UIEventBase? found))
        {
            return found.Clear();
        }

        Logger.LogError("没有这个事件定义" + eventName);
        return false;
    }

    /// <summary>Forgets the events as well.</summary>
    public void ClearAllEvents()
    {
        foreach (UIEventBase uiEvent in m_EventDic.Values)
        {
            uiEvent.Clear();
        }

        m_EventDic.Clear();
    }

    public void InitEventTable() => InitializeBinds(Transform);

    /// <summary>Binds the binders of one object, then those below it.</summary>
    public static void InitializeBinds(Transform transform)
    {
        List<UIEventBind> binds = QaviFramework.ListPool<UIEventBind>.Get();
        transform.SceneObject.GetComponents(binds);
        foreach (UIEventBind bind in binds)
        {
            bind.Initialize(true);
        }

        QaviFramework.ListPool<UIEventBind>.Put(binds);
        for (int i = 0; i < transform.ChildCount; i++)
        {
            InitializeBindsDeep(transform.GetChild(i));
        }
    }

    public static void InitializeBindsDeep(Transform transform)
    {
        if (!transform.SceneObject.HasComponent<UIBindEventTable>())
        {
            InitializeBinds(transform);
        }
    }

    protected override void OnCreated() => InitEventTable();

    protected override void OnDestroyed() => ClearAllEvents();
}
