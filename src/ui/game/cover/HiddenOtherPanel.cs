using QaviFramework;
using Tovan.CoreDefines.Enums;
using Tovan.Engine;
using Tovan.Engine.Interface;

namespace Tovan.Vantorra.TovanUIExtend;

/// <summary>On the root of a panel that fills the screen: layers behind it are not drawn while it is open.</summary>
public sealed class HiddenOtherPanel : Component
{
    /// <summary>From back to front.</summary>
    public static readonly EPanelLayer[] layers =
        [EPanelLayer.Cache, EPanelLayer.Bottom, EPanelLayer.Scene, EPanelLayer.Panel, EPanelLayer.Popup, EPanelLayer.Tips, EPanelLayer.Top];

    // How many open panels hide a layer: it comes back with the last of them.
    private static readonly Dictionary<CanvasGroup, int> s_hiders = [];

    private readonly List<CanvasGroup> _hiddenCanvasGroups = [];

    static HiddenOtherPanel() => FrameLoop.Resetting += s_hiders.Clear;

    /// <summary>Frames between the panel's opening and the hiding of the others.</summary>
    public int frameForWait { get; set; }

    /// <summary>Whether a panel that fills the screen lies over that layer.</summary>
    public static bool Hides(EPanelLayer layer) => PanelMgr.Inst.GetLayerRect(layer) is { } rect && rect.GetComponent<CanvasGroup>() is { } group && s_hiders.ContainsKey(group);

    protected override void OnEnabled()
    {
        BasePanel.OnCloseEvent += OnClose;
        BasePanel.OnOpenEvent += OnOpen;
    }

    protected override void OnDisabled()
    {
        BasePanel.OnCloseEvent -= OnClose;
        BasePanel.OnOpenEvent -= OnOpen;
        Restore();
    }

    private bool IsOwn(BaseWindow window) => window is BasePanel && window.OwnerGameObject && window.OwnerGameObject.GetComponent<HiddenOtherPanel>() == this;

    private void OnOpen(BaseWindow window)
    {
        if (IsOwn(window))
        {
            Hide((BasePanel)window).Forget();
        }
    }

    private void OnClose(BaseWindow window)
    {
        if (IsOwn(window))
        {
            Restore();
        }
    }

    private async GameTask Hide(BasePanel panel)
    {
        for (int i = 0; i < frameForWait; i++)
        {
            await GameTask.AfterLateFrame(DestroyToken);
        }

        if (!panel.ActiveSelf || !IsActiveAndEnabled)
        {
            return;
        }

        Restore();
        foreach (EPanelLayer layer in layers)
        {
            if (layer > panel.Layer && PanelMgr.Inst.GetLayerRect(layer) is { } rect && rect.GetComponent<CanvasGroup>() is { } group)
            {
                _hiddenCanvasGroups.Add(group);
                s_hiders[group] = s_hiders.GetValueOrDefault(group) + 1;
                group.Alpha = 0;
            }
        }
    }

    private void Restore()
    {
        foreach (CanvasGroup group in _hiddenCanvasGroups)
        {
            if (--s_hiders[group] > 0)
            {
                continue;
            }

            s_hiders.Remove(group);
            if (group)
            {
                group.Alpha = 1;
            }
        }

        _hiddenCanvasGroups.Clear();
    }
}
