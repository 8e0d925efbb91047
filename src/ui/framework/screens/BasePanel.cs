using Tovan.CoreDefines.Enums;
using Tovan.Engine;
using Tovan.Engine.Motion;
using Vantorra.Logic;

namespace QaviFramework;

/// <summary>A window that is opened by its name, on one of the layers.</summary>
public abstract partial class BasePanel : BaseWindow, IQaviPanel
{
    private const string OpenAniTypes = "Assets/Vantorra/Qavi/Common/Animations/PanelOpenAniTypeSO.asset";
    private const string CloseAniTypes = "Assets/Vantorra/Qavi/Common/Animations/PanelCloseAniTypeSO.asset";
    private const string SharedMotion = "Assets/Vantorra/Qavi/Common/Animations/PanelMotion";

    private static AnimationSheet? s_sharedMotion;

    private Animator? m_OwnerAnimator;
    private CancellationTokenSource? m_Cts;

    static BasePanel() => FrameLoop.Resetting += Reset;

    /// <summary>Any panel opens; its own part of opening comes next.</summary>
    public static event Action<BaseWindow>? OnOpenEvent;

    /// <summary>Any panel begins to close.</summary>
    public static event Action<BaseWindow>? OnCloseEvent;

    /// <summary>Open type → state of the panel's animator.</summary>
    public static Dictionary<int, string> OpenAniParams { get; } = [];

    /// <summary>Close type → state of the panel's animator.</summary>
    public static Dictionary<int, string> CloseAniParams { get; } = [];

    /// <summary>The next close passes, whatever the options say.</summary>
    public bool ForceClose { get; set; }

    public virtual EPanelLayer Layer => EPanelLayer.Panel;

    public virtual EPanelOption PanelOption => EPanelOption.None;

    public virtual EPanelStackOption StackOption => EPanelStackOption.Visible;

    /// <summary>Higher ones lie in front within the layer; of equal ones the latest.</summary>
    public virtual int Priority => 0;

    /// <summary>Black lies behind its content.</summary>
    public virtual bool IsFullPanel => false;

    /// <summary>0 shows it at once; others are the states of <see cref="OpenAniParams"/>.</summary>
    public virtual int OpenAniType => 0;

    public virtual int CloseAniType => 0;

    public virtual bool PanelContainer => Has(EPanelOption.Container);

    public virtual bool PanelForeverCache => Has(EPanelOption.ForeverCache);

    public virtual bool PanelTimeCache => Has(EPanelOption.TimeCache);

    public virtual bool PanelDisClose => Has(EPanelOption.DisClose);

    public virtual bool PanelIgnoreBack => Has(EPanelOption.IgnoreBack);

    public Animator? OwnerAnimator
    {
        get
        {
            if (!m_OwnerAnimator && OwnerGameObject)
            {
                m_OwnerAnimator = OwnerGameObject.GetComponent<Animator>();
            }

            return m_OwnerAnimator;
        }
    }

    /// <summary>Seconds of game time that a closed panel with the option TimeCache is kept.</summary>
    protected virtual float CachePanelTime => 10;

    private protected sealed override string KindName => "Panel";

    private protected sealed override string FailurePrefix => "ResName";

    /// <summary>Fills the tables of motions.</summary>
    public static void LoadAnimationParams()
    {
        Fill(OpenAniParams, OpenAniTypes);
        Fill(CloseAniParams, CloseAniTypes);
        s_sharedMotion = QaviLoadHelper.LoadAssetUsual<AnimationSheet>(SharedMotion);
    }

    /// <summary>Queues the close: it comes after all opens and closes that were asked for before.</summary>
    /// <param name="ignoreElse">What lies below stays hidden.</param>
    public override void Close(bool tween = true, bool ignoreElse = false) => PanelMgr.Inst.EnqueueOperate(new CloseParam(UIResName, tween, ignoreElse));

    /// <summary>The same; it ends at once, before the panel is closed.</summary>
    public virtual GameTask CloseAsync(bool tween = true, bool ignoreElse = false)
    {
        Close(tween, ignoreElse);
        return GameTask.Completed;
    }

    /// <summary>Shows a hidden panel again. That is no open: no hook runs.</summary>
    public async GameTask Show()
    {
        SetActive(true);
        await InternalOnWindowOpenTween();
    }

    /// <summary>Hides the panel. That is no close: no hook runs.</summary>
    public async GameTask Hide()
    {
        await InternalOnWindowCloseTween();
        SetActive(false);
    }

    internal void InvokeOnOpenEvent()
    {
        Guard.Tell(OnOpenEvent, listener => listener(this));
        WindowNotices.TellOpened(OwnerGameObject, isPanel: true);
    }

    internal void InvokeOnCloseEvent()
    {
        MarkClosed();
        Guard.Tell(OnCloseEvent, listener => listener(this));
        WindowNotices.TellClosed(OwnerGameObject, isPanel: true);
    }

    /// <summary>Destroys the closed panel after its time in the cache.</summary>
    internal void CacheTimeCountDownDestroyPanel()
    {
        StopCountDownDestroyPanel();
        m_Cts = new CancellationTokenSource();
        DoCountDownDestroyPanel(m_Cts.Token).Forget();
    }

    internal void StopCountDownDestroyPanel()
    {
        m_Cts?.Cancel();
        m_Cts?.Dispose();
        m_Cts = null;
    }

    /// <summary>Closes all other panels of the layer and shows the home panel, if it is loaded.</summary>
    protected void Home(string homeName, bool tween = true) => m_PanelMgr.HomePanel(homeName, tween).Forget();

    protected void Home<T>(bool tween = true) where T : BasePanel => m_PanelMgr.HomePanel<T>(tween).Forget();

    protected override GameTask OnOpenTween()
    {
        if (OpenAniType == 0)
        {
            return WindowFadeAnim.In(this);
        }

        // What the player sees already, since it opens again or had to wait for its data, does not vanish to come once more.
        return ShownSinceFrame < Clock.FrameNumber ? GameTask.Completed : PlayState(OpenAniParams, OpenAniType);
    }

    protected override GameTask OnCloseTween() =>
        CloseAniType == 0 ? WindowFadeAnim.Out(this) : PlayState(CloseAniParams, CloseAniType);

    private protected sealed override void TellOpening() => InvokeOnOpenEvent();

    private protected sealed override void SealedInitialize()
    {
        if ((OpenAniType != 0 || CloseAniType != 0) && !OwnerAnimator && s_sharedMotion)
        {
            m_OwnerAnimator = OwnerGameObject.AddComponent<Animator>();
            m_OwnerAnimator.Sheet = s_sharedMotion;
        }

        InitPanelViewData();
    }

    private static void Reset() => OnOpenEvent = OnCloseEvent = null;

    private static void Fill(Dictionary<int, string> table, string location)
    {
        table.Clear();
        if (QaviLoadHelper.LoadAssetUsual<EPanelAniTypeSO>(location) is { } found)
        {
            foreach (EPanelAniTypeConfig type in found.types)
            {
                table.Add(table.Count + 1, type.aniClipName);
            }
        }
    }

    private async GameTask PlayState(Dictionary<int, string> states, int type)
    {
        if (OwnerAnimator is not { } animator || !states.TryGetValue(type, out string? state))
        {
            return;
        }

        // In real time: a game that stands still can be paused, set up and left all the same.
        animator.IsUnscaled = true;
        animator.Play(state);
        await GameTask.NextFrame();
        await GameTask.DelayReal(animator.CurrentLength);
    }

    private async GameTask DoCountDownDestroyPanel(CancellationToken token)
    {
        await GameTask.Delay(CachePanelTime, token);
        EngineObject.Destroy(OwnerGameObject);
        m_PanelMgr.RemoveUIReset(UIResName);
    }

    private bool Has(EPanelOption option) => (PanelOption & option) != 0;
}
