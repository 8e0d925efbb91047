using QaviFramework;
using Tovan.CoreDefines.Enums;
using Tovan.Engine;

namespace QaviBind;

/// <summary>Stands on the root of every screen resource: who it is, its options, its named parts and the road from the engine's callbacks to the screen object.</summary>
public sealed class UIBindCDETable : Component
{
    public UIBindComponentTable? ComponentTable;
    public UIBindDataTable? DataTable;
    public UIBindEventTable? EventTable;
    public string? ModuleTypeName;
    public string? PkgName;
    public string? ResName;
    public string? ResPath;

    /// <summary>The tables of the resources nested in this one, in the order of the layout.</summary>
    public List<UIBindCDETable> AllChildCdeTable = [];

    public EUICodeType UICodeType = EUICodeType.Component;
    public EWindowOption WindowOption;
    public EPanelLayer PanelLayer = EPanelLayer.Panel;
    public EPanelOption PanelOption;
    public EPanelStackOption PanelStackOption = EPanelStackOption.VisibleTween;
    public EViewWindowType ViewWindowType;
    public EViewStackOption ViewStackOption = EViewStackOption.VisibleTween;

    /// <summary>Seconds.</summary>
    public float CachePanelTime = 10;

    public int Priority;
    public bool IsFullPanel;
    public int OpenAniType;
    public EPanelAniTypeSO? openAniTypeSO;
    public int CloseAniType;
    public EPanelAniTypeSO? closeAniTypeSO;

    [Transient] public Action? UIBaseOnEnable;
    [Transient] public Action? UIBaseStart;

    /// <summary>Gets the frame's duration in seconds of game time.</summary>
    [Transient] public Action<float>? UIBaseUpdate;

    [Transient] public Action? UIBaseOnDisable;
    [Transient] public Action? UIBaseOnDestroy;

    public bool IsSplitData;
    public UIPanelSplitData PanelSplitData = new();

    private readonly Dictionary<string, UIBase> m_AllChildUIBase = [];
    private UIBase? m_UIBase;

    public bool ShowCachePanelTime => (PanelOption & EPanelOption.TimeCache) != 0;

    /// <summary>The screen object of this resource; none until one is bound.</summary>
    public UIBase? UIBase => m_UIBase;

    /// <summary>Of two children with one name the first is kept.</summary>
    public void AddUIBase(string uiName, UIBase uiBase)
    {
        if (!m_AllChildUIBase.TryAdd(uiName, uiBase))
        {
            Log.Error(Name + " 已存在 " + uiName + " 请检查为何重复添加 是否存在同名组件");
        }
    }

    public UIBase? FindUIBase(string uiName)
    {
        if (m_AllChildUIBase.TryGetValue(uiName, out UIBase? found))
        {
            return found;
        }

        Log.Error(Name + " 不存在 " + uiName + " 请检查");
        return null;
    }

    /// <exception cref="InvalidCastException">The child has another class.</exception>
    public T? FindUIBase<T>(string uiName) where T : UIBase => (T?)FindUIBase(uiName);

    public void BindUIBase(UIBase uiBase)
    {
        if (m_UIBase is not null)
        {
            Log.Error(Name + " m_UIBase 已存在 请检查为何重复调用");
        }

        m_UIBase = uiBase;
    }

    // The engine logs what a hook throws, once, and goes on.
    protected override void OnEnabled() => UIBaseOnEnable?.Invoke();

    protected override void OnStarted() => UIBaseStart?.Invoke();

    protected override void OnFrame() => UIBaseUpdate?.Invoke(Clock.DeltaTime);

    protected override void OnDisabled() => UIBaseOnDisable?.Invoke();

    protected override void OnDestroyed() => UIBaseOnDestroy?.Invoke();
}
