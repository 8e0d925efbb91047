/*
 * Keeps the register of panels and their order within the layers. A PanelInfo is made the first
 * time a panel is asked for and then stays in m_PanelCfgMap, while the lists in m_AllPanelLayer
 * hold the placed panels back to front. AddUI keeps list order and sibling order in step, and the
 * searches for a front panel rely on that by reading the lists from the end. Panels in these lists
 * must still have their UIBasePanel when AddUI compares priorities. The dark sheet lies among the
 * siblings but not in the lists, so it has to be placed again when the front panel changes.
 */
using System.Numerics;
using QaviBind;
using Tovan.CoreDefines.Enums;
using Tovan.Engine;

namespace QaviFramework;

/// <summary>Who the panels are, and who lies where.</summary>
public sealed partial class PanelMgr
{
    /// <summary>
    /// Filled by Register as panels are asked for. Lookups by type use the class name as key, so
    /// both kinds of lookup share these entries.
    /// </summary>
    private readonly Dictionary<string, PanelInfo> m_PanelCfgMap = [];

    /// <summary>
    /// IsLayer logs an error for Any and for values outside the range, so ask for one real layer.
    /// </summary>
    public RectTransform? GetLayerRect(EPanelLayer layer) => IsLayer(layer) ? m_LayerRects[(int)layer] : null;

    /// <summary>Back to front.</summary>
    public List<PanelInfo>? GetLayerPanelInfoList(EPanelLayer layer) => IsLayer(layer) ? m_AllPanelLayer[(int)layer] : null;

    /// <summary>None when no panel has this name.</summary>
    public PanelInfo? GetPanelInfo(string panelName) =>
        m_PanelCfgMap.TryGetValue(panelName ?? "", out PanelInfo? known) ? known : Register(panelName, UIBindHelper.GetBindVoByPanelName(panelName));

    public PanelInfo? PanelInfo(string panelName) => GetPanelInfo(panelName);

    public PanelInfo? GetPanelInfo<T>() where T : BasePanel =>
        m_PanelCfgMap.TryGetValue(typeof(T).Name, out PanelInfo? known) ? known : Register(typeof(T).Name, UIBindHelper.GetBindVoByType<T>());

    public string? GetPanelName<T>() where T : BasePanel => GetPanelInfo<T>()?.Name;

    /// <summary>The panel while there is one: open, hidden or in the cache.</summary>
    public T? GetPanel<T>() where T : BasePanel => GetPanelInfo<T>()?.UIBasePanel as T;

    /// <summary>Also true for a hidden panel and one in the cache.</summary>
    public bool ExistPanel(string panelName) => GetPanelInfo(panelName) is { UIBasePanel: not null };

    public bool ActiveSelf(string panelName) => GetPanelInfo(panelName) is { ActiveSelf: true };

    public bool ActiveSelf<T>() where T : BasePanel => GetPanelInfo<T>() is { ActiveSelf: true };

    public bool IsClosing(string panelName) => GetPanelInfo(panelName) is { IsClosing: true };

    /// <summary>
    /// Neither Show nor Hide makes a panel: without an existing one, nothing happens.
    /// </summary>
    public void Show(string name, bool tween = true) => SetShown(GetPanelInfo(name), true, tween);

    public void Show<T>(bool tween = true) where T : BasePanel => SetShown(GetPanelInfo<T>(), true, tween);

    public void Hide(string name, bool tween = true) => SetShown(GetPanelInfo(name), false, tween);

    public void Hide<T>(bool tween = true) where T : BasePanel => SetShown(GetPanelInfo<T>(), false, tween);

    /// <summary>The panel of this name is gone.</summary>
    public void RemoveUIReset(string panelName) => GetPanelInfo(panelName)?.Reset(null);

    /// <summary>Puts a panel into its layer: before the first one with a higher priority, in front of all others.</summary>
    public void AddUI(PanelInfo panelInfo)
    {
        BasePanel panel = panelInfo.UIBasePanel!;
        EPanelLayer layer = panel.Layer;
        if (GetLayerRect(layer) is not { } layerRect)
        {
            Log.Error($"没有找到这个UILayer {layer}  强制修改为使用最低层 请检查");
            // Both the parent and the list are taken from the changed local, so the two agree on
            // Bottom.
            layer = EPanelLayer.Bottom;
            layerRect = m_LayerRects[(int)layer]!;
        }

        List<PanelInfo> panels = m_AllPanelLayer[(int)layer];
        // Taken out first, so that a panel placed again is neither listed twice nor compared with
        // itself, and moves in front of its equals.
        panels.Remove(panelInfo);
        RectTransform rect = panel.OwnerRectTransform;
        rect.SetParent(layerRect, keepWorldPose: false);
        rect.SetAsLastSibling();
        // Strictly greater, so equals keep their order of arrival. With priorities 0, 0, 5 a new 0
        // gets place 2, giving 0, 0, 0, 5; a new 5 finds nothing and is appended.
        int at = panels.FindIndex(other => other.UIBasePanel!.Priority > panel.Priority);
        if (at < 0)
        {
            panels.Add(panelInfo);
        }
        else
        {
            // By the neighbour's place, not by the number in the list: the dark sheet may lie among them.
            rect.SiblingIndex = panels[at].UIBasePanel!.OwnerRectTransform.SiblingIndex;
            panels.Insert(at, panelInfo);
        }

        QaviRectFactory.ResetToFullScreen(rect);
        QaviRectFactory.ResetLocalPosAndRot(rect);
        // A panel taken out of the cache may still have its countdown to destruction running,
        // which must not hit it while it is in use.
        panel.StopCountDownDestroyPanel();
    }

    public bool RemoveLayerPanelInfo(EPanelLayer layer, PanelInfo panelInfo) => GetLayerPanelInfoList(layer)?.Remove(panelInfo) ?? false;

    /// <summary>The front panel that may be closed.</summary>
    /// <param name="ignoreOption">Panels with any of these options are passed over.</param>
    public PanelInfo? GetTopPanel(EPanelLayer layer, EPanelOption ignoreOption = EPanelOption.None)
    {
        foreach (EPanelLayer at in LayersOf(layer))
        {
            List<PanelInfo> panels = m_AllPanelLayer[(int)at];
            // Lists run back to front, so the last match is the front one. Hidden panels count as
            // well, since ActiveSelf is not asked.
            for (int i = panels.Count - 1; i >= 0; i--)
            {
                if (Counts(panels[i], layer, ignoreOption))
                {
                    return panels[i];
                }
            }
        }

        return null;
    }

    /// <summary>All panels that may be closed: front layers first, within a layer back to front.</summary>
    public void GetPanels(List<PanelInfo>? result, EPanelLayer layer, EPanelOption ignoreOption = EPanelOption.None)
    {
        result?.Clear();
        foreach (EPanelLayer at in LayersOf(layer))
        {
            // FindAll copies the matches, so the caller may close panels while walking through the
            // result.
            result?.AddRange(m_AllPanelLayer[(int)at].FindAll(info => Counts(info, layer, ignoreOption)));
        }
    }

    /// <summary>Lays the dark sheet right behind the front panel that wants it.</summary>
    public void CheckTranslucentBlackground()
    {
        if (m_TranslucentBlackgroundCanvas is not { } sheet || !sheet)
        {
            return;
        }

        if (FindFront(static panel => panel.WindowHasTranslucentBlackground) is { } front)
        {
            RectTransform rect = front.OwnerRectTransform;
            sheet.SceneObject.SetActive(true);
            sheet.SetParent(rect.Parent, keepWorldPose: false);
            sheet.AnchoredPosition3D = Vector3.Zero;
            // Moved to the end first, and only then is the panel's index read. With A 0, sheet 1,
            // B 2 this gives A 0, B 1, sheet 2; the sheet then takes 1 and B moves to 2. Taking
            // B's old index directly would put the sheet in front of B.
            sheet.SetAsLastSibling();
            sheet.SiblingIndex = rect.SiblingIndex;
        }
        else
        {
            // Nobody wants the sheet, so it goes back under the root and is switched off.
            sheet.SetParent(UILayerRoot, keepWorldPose: false);
            sheet.SceneObject.SetActive(false);
        }
    }

    /// <summary>
    /// Any stands for the whole front-to-back list, a real layer for itself. Other values give an
    /// empty array, so the searches find nothing and log nothing.
    /// </summary>
    private static EPanelLayer[] LayersOf(EPanelLayer layer) =>
        layer == EPanelLayer.Any ? s_layers : layer is >= EPanelLayer.Top and < EPanelLayer.Count ? [layer] : [];

    private static readonly EPanelLayer[] s_layers =
        [EPanelLayer.Top, EPanelLayer.Tips, EPanelLayer.Popup, EPanelLayer.Panel, EPanelLayer.Scene, EPanelLayer.Bottom, EPanelLayer.Cache];

    /// <summary>
    /// With ignoreOption None the mask is 0 and passes over nobody; otherwise one shared option is
    /// enough to rule a panel out. An info without a panel, or with PanelDisClose set, does not
    /// count.
    /// </summary>
    private static bool Counts(PanelInfo info, EPanelLayer layer, EPanelOption ignoreOption) =>
        info.UIBasePanel is { PanelDisClose: false } panel && (panel.PanelOption & ignoreOption) == 0 && (layer == EPanelLayer.Any || panel.Layer == layer);

    private static void SetShown(PanelInfo? info, bool isShown, bool tween)
    {
        if (info?.UIBasePanel is not { } panel)
        {
            return;
        }

        // The animated way is started but not awaited; without it the state changes before this
        // returns.
        if (tween)
        {
            (isShown ? panel.Show() : panel.Hide()).Forget();
        }
        else
        {
            panel.SetActive(isShown);
        }
    }

    private bool IsLayer(EPanelLayer layer)
    {
        // The range is tested first, as it guards the array index that follows.
        if (layer is >= EPanelLayer.Top and < EPanelLayer.Count && m_LayerRects[(int)layer])
        {
            return true;
        }

        Log.Error($"没有这个层级 请检查 {layer}");
        return false;
    }

    /// <summary>
    /// A miss is not stored, so the next question looks up the binding again.
    /// </summary>
    private PanelInfo? Register(string? name, UIBindVo? bind) => bind is { } found ? m_PanelCfgMap[name!] = new PanelInfo(name!, found) : null;

    /// <summary>The front panel of all layers that shows and fits.</summary>
    private BasePanel? FindFront(Predicate<BasePanel> fits)
    {
        // Stops before Cache, so a cached panel never gets the dark sheet.
        for (EPanelLayer layer = EPanelLayer.Top; layer < EPanelLayer.Cache; layer++)
        {
            List<PanelInfo> panels = m_AllPanelLayer[(int)layer];
            for (int i = panels.Count - 1; i >= 0; i--)
            {
                if (panels[i].UIBasePanel is { ActiveSelf: true } panel && fits(panel))
                {
                    return panel;
                }
            }
        }

        return null;
    }
}
