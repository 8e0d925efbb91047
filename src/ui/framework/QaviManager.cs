/*
 * Puts the panel system behind IUIManager and connects it to the game's modules. Initialize hands
 * over the binding list, AfterInitialize fetches the asset manager that all loads need, and Start
 * plugs the load methods into QaviLoadDI, subscribes to the click events and registers the
 * managers. Opening and closing become operations in PanelMgr's queue, while Show, Hide and the
 * queries go to PanelMgr directly. Asynchronous loads made with a handle are kept in _loads until
 * ReleaseAction gives them back. On a restart LetGo ends the subscriptions and disposes the
 * managers.
 */
using I2.Loc;
using QaviBind;
using Tovan.Core;
using Tovan.CoreDefines.Consts;
using Tovan.CoreDefines.Enums;
using Tovan.CoreDefines.Interfaces;
using Tovan.Engine;
using Tovan.Engine.Interface;

namespace QaviFramework;

/// <summary>The interface as a module of the game: what it opens and closes for others waits in the panels' queue.</summary>
public sealed class QaviManager(IList<UIBindVo> bindVoList) : BaseModule, IUIManager
{
    // Every load that can be given back, by its number.
    private readonly Dictionary<int, EngineObject> _loads = [];

    private IAssetsManager _assets = null!;
    private Action<UIEventBindClickParam>? _uiEventBindInitEvent;
    private Action<UIEventBindClickParam>? _uiEventBindClickEvent;

    public override string GetModuleName() => ModuleNameConst.UIModuleName;

    public override void OnRegister(ICore core) => core.RegisterInterface<IUIManager, QaviManager>(this);

    public override GameTask<TvException?> Initialize(ICore core)
    {
        UIBindHelper.UIBinds = bindVoList;
        return base.Initialize(core);
    }

    public override void AfterInitialize(ICore core) => _assets = core.GetModule<IAssetsManager>()!;

    public override async GameTask<TvException?> Start(ICore core)
    {
        // The loaders and click events are set before the managers, so that whatever a manager
        // loads while it registers finds them. Each registration is awaited before the next
        // begins.
        QaviLoadDI.LoadAssetFunc = LoadAsset;
        QaviLoadDI.LoadAssetAsyncFunc = LoadAssetAsync;
        QaviLoadDI.ReleaseAction = ReleaseAction;
        QaviLoadDI.LoadAssetUsualFunc = LoadAssetUsual;
        QaviLoadDI.LoadAssetAsyncUsualFunc = LoadAssetAsyncUsual;
        QaviLoadDI.LoadSpriteFunc = LoadSprite;
        QaviLoadDI.LoadSpriteAsyncFunc = LoadSpriteAsync;
        Kernel.Restarting += LetGo;
        UIEventBindClick.InitEvent += UIEventBindInitEvent;
        UIEventBindClick.ClickEvent += UIEventBindClickEvent;
        await MgrCenter.Inst.Register(CountDownMgr.Inst);
        await MgrCenter.Inst.Register(PanelMgr.Inst);
        await MgrCenter.Inst.Register(I2LocalizeMgr.Inst);
        return null;
    }

    /// <summary>
    /// Returns once the operation is queued; the caller gets neither the panel nor a sign that it
    /// has opened.
    /// </summary>
    public void OpenPanel(string name) => Enqueue(new OperateParam(OperateType.Open, name));

    public void OpenPanel<P1>(string name, P1 p1) => Enqueue(new OperateParam<P1>(OperateType.Open, name, p1));

    public void OpenPanel<P1, P2>(string name, P1 p1, P2 p2) => Enqueue(new OperateParam<P1, P2>(OperateType.Open, name, p1, p2));

    public void OpenPanel<P1, P2, P3>(string name, P1 p1, P2 p2, P3 p3) => Enqueue(new OperateParam<P1, P2, P3>(OperateType.Open, name, p1, p2, p3));

    public void OpenPanel<P1, P2, P3, P4>(string name, P1 p1, P2 p2, P3 p3, P4 p4) =>
        Enqueue(new OperateParam<P1, P2, P3, P4>(OperateType.Open, name, p1, p2, p3, p4));

    public void OpenPanel<P1, P2, P3, P4, P5>(string name, P1 p1, P2 p2, P3 p3, P4 p4, P5 p5) =>
        Enqueue(new OperateParam<P1, P2, P3, P4, P5>(OperateType.Open, name, p1, p2, p3, p4, p5));

    public void ClosePanel(string name, bool tween = true, bool ignoreElse = false) => Enqueue(new CloseParam(name, tween, ignoreElse));

    public void CloseLayerTopPanel(EPanelLayer layer, EPanelOption ignoreOption = EPanelOption.None)
    {
        // The panel is chosen at the time of the call and queued by its name; when none fits,
        // nothing is queued.
        if (PanelMgr.Inst.GetTopPanel(layer, ignoreOption) is { } front)
        {
            ClosePanel(front.Name);
        }
    }

    public void CloseLayerPanel(EPanelLayer layer, EPanelOption ignoreOption = EPanelOption.None)
    {
        // The panels are first collected into a list of this call, so the loop does not walk a
        // collection that closing might change.
        List<PanelInfo> panels = [];
        PanelMgr.Inst.GetPanels(panels, layer, ignoreOption);
        foreach (PanelInfo panel in panels)
        {
            ClosePanel(panel.Name);
        }
    }

    /// <summary>
    /// Bypasses the queue, so a Show right after OpenPanel can run before the panel is opened.
    /// </summary>
    public void Show(string name, bool tween = true) => PanelMgr.Inst.Show(name, tween);

    public void Hide(string name, bool tween = true) => PanelMgr.Inst.Hide(name, tween);

    public bool ActiveSelf(string name) => PanelMgr.Inst.ActiveSelf(name);

    public bool ExistPanel(string name) => PanelMgr.Inst.ExistPanel(name);

    public IPanelInfo? GetPanelInfo(string panelName) => PanelMgr.Inst.PanelInfo(panelName);

    /// <summary>
    /// Listeners sit in this module's own field, behind its one subscription to the click class. An
    /// action added twice is called twice, and null changes nothing.
    /// </summary>
    public void RegistUIBindInitEvent(Action<UIEventBindClickParam>? action) => _uiEventBindInitEvent += action;

    public void UnRegistUIBindInitEvent(Action<UIEventBindClickParam>? action) => _uiEventBindInitEvent -= action;

    public void RegistUIBindClickEvent(Action<UIEventBindClickParam>? action) => _uiEventBindClickEvent += action;

    public void UnRegistUIBindClickEvent(Action<UIEventBindClickParam>? action) => _uiEventBindClickEvent -= action;

    /// <summary>The next run has a module of its own, with other managers and a new root.</summary>
    private void LetGo()
    {
        // The events outlive this module: left subscribed, it would stay in memory and go on
        // passing clicks to its old listeners.
        Kernel.Restarting -= LetGo;
        UIEventBindClick.InitEvent -= UIEventBindInitEvent;
        UIEventBindClick.ClickEvent -= UIEventBindClickEvent;
        CountDownMgr.DisposeInst();
        PanelMgr.DisposeInst();
        I2LocalizeMgr.DisposeInst();
    }

    private void UIEventBindInitEvent(UIEventBindClick click) => _uiEventBindInitEvent?.Invoke(new UIEventBindClickParam(click.AudioName, click.SceneObject));

    private void UIEventBindClickEvent(UIEventBindClick click) => _uiEventBindClickEvent?.Invoke(new UIEventBindClickParam(click.AudioName, click.SceneObject));

    private static void Enqueue(OperateParamBase operation) => PanelMgr.Inst.EnqueueOperate(operation);

    // The location of an asset says everything: packages only group the names of screens.
    private (EngineObject? Asset, int Handle) LoadAsset(string? pkgName, string resName, Type type) => (_assets.Load(resName, type), 0);

    /// <summary>
    /// The handle is the asset's Id, under which ReleaseAction finds it again; a load that yields
    /// nothing gives 0 and leaves no entry.
    /// </summary>
    private async GameTask<(EngineObject? Asset, int Handle)> LoadAssetAsync(string? pkgName, string resName, Type type)
    {
        EngineObject? asset = await _assets.LoadAsync(resName, type);
        if (asset is null)
        {
            return (null, 0);
        }

        // The indexer, unlike Add, accepts an asset that is loaded again: its Id keeps one entry.
        _loads[asset.Id] = asset;
        return (asset, asset.Id);
    }

    private void ReleaseAction(int hash)
    {
        // The entry leaves the table here, so a number without an entry, such as one already
        // released, does nothing.
        if (_loads.Remove(hash, out EngineObject? asset))
        {
            _assets.ReleaseAsset(asset);
        }
    }

    /// <summary>
    /// The two usual loads return the bare asset, without a handle or an entry in _loads.
    /// </summary>
    private EngineObject? LoadAssetUsual(string resName, Type type) => _assets.Load(resName, type);

    private GameTask<EngineObject?> LoadAssetAsyncUsual(string resName, Type type) => _assets.LoadAsync(resName, type);

    private (Sprite? Sprite, int Handle) LoadSprite(string? pkgName, string resName) => (_assets.Load<Sprite>(resName), 0);

    private async GameTask<(Sprite? Sprite, int Handle)> LoadSpriteAsync(string? pkgName, string resName)
    {
        (EngineObject? asset, int handle) = await LoadAssetAsync(pkgName, resName, typeof(Sprite));
        // An asset that is not a sprite comes back as null but keeps its handle, so the caller can
        // still release it.
        return (asset as Sprite, handle);
    }
}
