using System.Numerics;
using QaviBind;
using Tovan.CoreDefines.Enums;
using Tovan.Engine;
using Tovan.Engine.Drawing;
using Tovan.Engine.Interface;
using Tovan.Engine.Picture;

namespace QaviFramework;

/// <summary>All panels of the game: the sheet they lie on, its seven layers, who is open, and in which order things happen.</summary>
public sealed partial class PanelMgr : MgrSingleton<PanelMgr>, IManagerUpdate
{
    public const int DesignScreenWidth = 2338;
    public const int DesignScreenHeight = 1080;
    public const float DesignScreenWidth_F = DesignScreenWidth;
    public const float DesignScreenHeight_F = DesignScreenHeight;
    public const int RootPosOffset = 1000;
    public const int LayerDistance = 1000;
    public const string UIRootName = "QaviRoot";
    public const string UIRootPath = "Assets/Vantorra/Qavi/Common/Prefabs/QaviRoot.prefab";
    public const string UIRootPkgName = "Common";
    public const string UICanvasRootName = "QaviCanvasRoot";
    public const string UILayerRootName = "QaviLayerRoot";
    public const string UIFullScreenCanvasName = "FullScreenCanvas";

    private const string BackdropName = "TranslucentBlackground";

    // From here on a window counts as wide.
    private const float WideAspect = 1.71f;

    private readonly List<PanelInfo>[] m_AllPanelLayer = [[], [], [], [], [], [], []];
    private readonly RectTransform?[] m_LayerRects = new RectTransform?[(int)EPanelLayer.Count];
    private RectTransform? m_TranslucentBlackgroundCanvas;

    static PanelMgr() => FrameLoop.Resetting += static () => DisposeInst();

    /// <summary>Panels come and go without moving.</summary>
    public static bool IsLowQuality { get; set; }

    /// <summary>Whether the registry of screens could be built.</summary>
    public static bool BindInit { get; private set; }

    public SceneObject? UIRoot { get; private set; }

    public SceneObject? UICanvasRoot { get; private set; }

    /// <summary>Holds the layers.</summary>
    public RectTransform UILayerRoot { get; private set; } = null!;

    /// <summary>Draws nothing, since the window's canvases need no camera. It stands for those who ask where the interface is seen from.</summary>
    public Camera? UICamera { get; private set; }

    public Canvas? UICanvas { get; private set; }

    /// <summary>A second sheet behind the panels, for marks that belong to places in the world.</summary>
    public Canvas? FullScreenCanvas { get; private set; }

    /// <summary>Where closed panels are kept.</summary>
    public RectTransform? UICache => GetLayerRect(EPanelLayer.Cache);

    public RectTransform? UIPanel => GetLayerRect(EPanelLayer.Panel);

    /// <summary>1 in wide windows: heights decide there.</summary>
    public static float GetCanvasScalerMatch() => (float)Window.Width / Window.Height >= WideAspect ? 1 : 0;

    /// <summary>Runs the queue.</summary>
    public void ManagerUpdate()
    {
        UpdateOperate();
    }

    protected override async GameTask<bool> MgrAsyncInit()
    {
        BindInit = UIBindHelper.InitAllBind();
        if (!await InitRoot())
        {
            return false;
        }

        BasePanel.LoadAnimationParams();
        SetEnabled(true);
        return true;
    }

    protected override void OnDispose()
    {
        OnBlockDispose();
        UIBindHelper.Reset();
        if (UIRoot)
        {
            // Out of sight and out of the way of the next root at once: whoever disposes may stand in a click on a panel.
            UIRoot.Name += " (old)";
            UIRoot.SetActive(false);
            EngineObject.Destroy(UIRoot);
        }
    }

    /// <summary>Finds or loads the sheet of all panels and lays out its layers.</summary>
    private async GameTask<bool> InitRoot()
    {
        SceneObject? root = SceneObject.Find(UIRootName);
        UIRoot = root ? root : await QaviLoadHelper.LoadAssetAsyncInstantiate(UIRootPkgName, UIRootPath);
        if (!UIRoot)
        {
            return Fail("初始化错误 没有找到UIRoot");
        }

        UIRoot.Name = UIRootName;
        EngineObject.KeepAcrossScenes(UIRoot);
        UIRoot.Transform.Position = new Vector3(RootPosOffset, RootPosOffset, 0);
        if (UIRoot.Transform.Find(UICanvasRootName) is not { } canvasRoot || canvasRoot.SceneObject.GetComponentInChildren<Canvas>(includeInactive: true) is not { } canvas)
        {
            return Fail("初始化错误 没有找到Canvas");
        }

        UICanvas = canvas;
        UICanvasRoot = canvas.SceneObject;
        FullScreenCanvas = UIRoot.Transform.Find(UIFullScreenCanvasName) is { } whole ? whole.SceneObject.GetComponentInChildren<Canvas>(includeInactive: true) : null;
        if (!FullScreenCanvas)
        {
            Log.Warning("没有找到FullScreenCanvas");
        }

        if (UICanvasRoot.Transform.FindChildByName(UILayerRootName) is not RectTransform layerRoot)
        {
            return Fail("初始化错误 没有找到UILayerRoot");
        }

        UILayerRoot = layerRoot;
        UICamera = UICanvasRoot.GetComponentInChildren<Camera>(includeInactive: true);
        if (!UICamera)
        {
            return Fail("初始化错误 没有找到UICamera");
        }

        // The last layer made lies in front.
        for (EPanelLayer layer = EPanelLayer.Cache; layer >= EPanelLayer.Top; layer--)
        {
            AddLayer(layer);
        }

        InitAddUIBlock();
        m_TranslucentBlackgroundCanvas = UILayerRoot.Find(BackdropName) as RectTransform;
        return m_TranslucentBlackgroundCanvas ? true : Fail("The root of the interface has no " + BackdropName + ".");
    }

    private static bool Fail(string reason)
    {
        Log.Error(reason);
        return false;
    }

    private void AddLayer(EPanelLayer layer)
    {
        string name = $"Layer{(int)layer}-{layer}";
        RectTransform rect = UILayerRoot.Find(name) as RectTransform ?? (RectTransform)UILayerRoot.SceneObject.AddChild(name).Transform;
        rect.SceneObject.Layer = Layers.Number("UI");
        rect.SceneObject.GetOrAddComponent<CanvasGroup>();
        QaviRectFactory.ResetToFullScreen(rect);
        rect.LocalPosition = new Vector3(0, 0, LayerDistance * (int)layer);
        rect.SetAsLastSibling();
        m_LayerRects[(int)layer] = rect;
    }
}
