using System.Collections;
using QaviBind;
using Tovan.Engine;

namespace QaviFramework;

/// <summary>The code of a screen: a panel, a view inside one, or a part that several screens use. A plain object, bound to one copy of its layout.</summary>
/// <remarks>
/// Life: <see cref="UIBind"/>, <see cref="Initialize"/>, then <see cref="OnEnable"/> and <see cref="OnDisable"/> in turn,
/// <see cref="Start"/> before its first frame, <see cref="OnDestroy"/>, <see cref="UnUIBind"/>. Parts inside a screen are ready before it.
/// </remarks>
public abstract class UIBase : ISwitchedLifetime
{
    internal UIBindCDETable m_CDETable = null!;
    internal UIBindComponentTable m_ComponentTable = null!;
    internal UIBindDataTable m_DataTable = null!;
    internal UIBindEventTable m_EventTable = null!;

    protected PanelMgr m_PanelMgr = null!;

    private readonly List<(IEnumerator Steps, Routine Routine)> m_Routines = [];
    private UIBindVo m_UIBindVo;
    private bool m_IsEnableTold;

    /// <summary>The root of its layout; none once that is destroyed.</summary>
    public SceneObject OwnerGameObject { get; private set; } = null!;

    public RectTransform OwnerRectTransform { get; private set; } = null!;

    public bool UIBaseInit { get; private set; }

    public string UIPkgName => m_UIBindVo.PkgName;

    /// <summary>The name of its layout. Panels are opened and closed by it.</summary>
    public string UIResName => m_UIBindVo.ResName;

    /// <summary>Its own switch, whatever lies above it.</summary>
    public bool ActiveSelf => OwnerGameObject && OwnerGameObject.ActiveSelf;

    /// <summary>Fires when the screen is destroyed. From <see cref="Initialize"/> on.</summary>
    public CancellationToken DestroyToken => m_CDETable.DestroyToken;

    /// <summary>Fires when the screen is next switched off. From <see cref="OnEnable"/> on.</summary>
    public CancellationToken DisableToken => m_CDETable.DisableToken;

    internal UIBindVo UIBindVo => m_UIBindVo;

    /// <summary>The frame in which it was last switched on.</summary>
    private protected long ShownSinceFrame { get; private set; }

    protected UIBindCDETable CDETable => m_CDETable;

    protected UIBindComponentTable ComponentTable => m_ComponentTable;

    protected UIBindDataTable DataTable => m_DataTable;

    protected UIBindEventTable EventTable => m_EventTable;

    public void SetActive(bool value)
    {
        if (OwnerGameObject)
        {
            OwnerGameObject.SetActive(value);
        }
    }

    /// <summary>Ends for good when the screen is switched off.</summary>
    public Routine StartCoroutine(IEnumerator routine)
    {
        m_Routines.RemoveAll(static known => known.Routine.IsDone);
        Routine started = m_CDETable.StartRoutine(routine);
        m_Routines.Add((routine, started));
        return started;
    }

    public void StopCoroutine(Routine? routine) => m_CDETable.StopRoutine(routine);

    public void StopCoroutine(IEnumerator routine) => StopCoroutine(m_Routines.Find(known => ReferenceEquals(known.Steps, routine)).Routine);

    /// <summary>Finds the named parts of the layout. The generated base class does it.</summary>
    protected virtual void UIBind()
    {
    }

    /// <summary>Lets go of what <see cref="UIBind"/> took.</summary>
    protected virtual void UnUIBind()
    {
    }

    /// <summary>Once, when all parts of the layout are there.</summary>
    protected virtual void Initialize()
    {
    }

    /// <summary>Once, before the first frame in which it shows. A window has been opened by then.</summary>
    protected virtual void Start()
    {
    }

    /// <param name="dt">Seconds of game time since the last frame.</param>
    protected virtual void OnUpdate(float dt)
    {
    }

    protected virtual void OnEnable()
    {
    }

    protected virtual void OnDisable()
    {
    }

    /// <summary>The parts of the layout can still be used.</summary>
    protected virtual void OnDestroy()
    {
    }

    private protected virtual void SealedInitialize()
    {
    }

    /// <summary>Binds the screen to its layout. Called once, by the factory.</summary>
    /// <exception cref="Exception">Whatever the screen's own initialisation throws; it is in the log then.</exception>
    internal bool InitUIBase(UIBindVo uiBindVo, SceneObject? ownerGameObject)
    {
        if (!ownerGameObject)
        {
            Log.Error("null对象无法初始化");
            return false;
        }

        OwnerGameObject = ownerGameObject;
        OwnerRectTransform = (ownerGameObject.Transform as RectTransform)!;
        if (ownerGameObject.GetComponent<UIBindCDETable>() is not { } table)
        {
            Log.Error(ownerGameObject.Name + " 没有UIBindCDETable组件 这是必须的");
            return false;
        }

        m_CDETable = table;
        m_ComponentTable = table.ComponentTable!;
        m_DataTable = table.DataTable!;
        m_EventTable = table.EventTable!;
        UIBaseInit = true;
        m_UIBindVo = uiBindVo;
        m_PanelMgr = PanelMgr.Inst;
        table.BindUIBase(this);
        UIBaseInitialize();
        return true;
    }

    /// <summary>Tells a screen that was made switched on, before anybody could hear of it.</summary>
    internal void CatchUpOnEnable()
    {
        if (m_CDETable.IsActiveAndEnabled)
        {
            UIBaseOnEnable();
        }
    }

    private void UIBaseInitialize()
    {
        // All from the beginning on: a screen may be closed before its first frame and has to let go of things then too.
        m_CDETable.UIBaseOnEnable = UIBaseOnEnable;
        m_CDETable.UIBaseStart = Start;
        m_CDETable.UIBaseUpdate = OnUpdate;
        m_CDETable.UIBaseOnDisable = UIBaseOnDisable;
        m_CDETable.UIBaseOnDestroy = UIBaseOnDestroy;
        try
        {
            SealedInitialize();
            UIBind();
            Initialize();
        }
        catch (Exception error)
        {
            Log.Exception(error, OwnerGameObject);
            throw;
        }
    }

    private void UIBaseOnEnable()
    {
        if (!m_IsEnableTold)
        {
            m_IsEnableTold = true;
            ShownSinceFrame = Clock.FrameNumber;
            OnEnable();
        }
    }

    private void UIBaseOnDisable()
    {
        if (m_IsEnableTold)
        {
            m_IsEnableTold = false;
            OnDisable();
        }
    }

    private void UIBaseOnDestroy()
    {
        Guard.Run(OnDestroy);
        Guard.Run(UnUIBind);
        QaviFactory.Destroy(this);
    }
}
