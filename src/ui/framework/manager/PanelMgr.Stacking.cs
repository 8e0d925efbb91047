using Tovan.CoreDefines.Enums;
using Tovan.Engine;

namespace QaviFramework;

/// <summary>What a panel does to those below it when it opens, closes or goes home, and how panels close.</summary>
public sealed partial class PanelMgr
{
    /// <summary>Closes a panel now, past the queue.</summary>
    /// <param name="ignoreElse">What lies below stays hidden.</param>
    public async GameTask ClosePanelAsync(string panelName, bool tween = true, bool ignoreElse = false)
    {
        if (!m_PanelCfgMap.TryGetValue(panelName ?? "", out PanelInfo? info) || info.UIBasePanel is not { } panel || info.IsClosing)
        {
            return;
        }

        if (!panel.ForceClose && panel.PanelDisClose && !(panel is IQaviBanClose own && own.DoBanClose()))
        {
            Log.Error(panelName + " 这个界面禁止被关闭 请检查");
            return;
        }

        info.IsClosing = true;
        try
        {
            panel.InvokeOnCloseEvent();
            await panel.InternalOnWindowCloseTween(tween);
            Guard.Run(panel.OnClose);
            if (!ignoreElse)
            {
                await RemoveUIAddElse(info);
            }

            RemoveUI(info);
        }
        catch (Exception error)
        {
            Log.Exception(error);
        }
        finally
        {
            info.IsClosing = false;
        }

        CheckTranslucentBlackground();
    }

    public GameTask ClosePanelAsync<T>(bool tween = true, bool ignoreElse = false) where T : BasePanel =>
        GetPanelName<T>() is { } name ? ClosePanelAsync(name, tween, ignoreElse) : GameTask.Completed;

    public void ClosePanel(string panelName, bool tween = true, bool ignoreElse = false) => ClosePanelAsync(panelName, tween, ignoreElse).Forget();

    public void ClosePanel<T>(bool tween = true, bool ignoreElse = false) where T : BasePanel => ClosePanelAsync<T>(tween, ignoreElse).Forget();

    /// <summary>Queues the close of every panel, also of those that refuse to.</summary>
    public void ClosePanels()
    {
        foreach (PanelInfo info in AllOpen())
        {
            Log.Info("窗口关闭 " + info.ResName);
            info.UIBasePanel!.ForceClose = true;
            info.UIBasePanel.Close(false);
        }
    }

    /// <summary>Queues the close of all others that may be closed.</summary>
    public void ClosePanelsExcept(IReadOnlyCollection<string>? exceptPanels)
    {
        foreach (PanelInfo info in AllOpen())
        {
            if (exceptPanels?.Contains(info.Name) != true && !info.UIBasePanel!.PanelDisClose)
            {
                info.UIBasePanel.Close(false);
            }
        }
    }

    /// <summary>Shows the panel, if it is loaded, and closes all others of its layer.</summary>
    public GameTask HomePanel(string homeName, bool tween = true) =>
        m_PanelCfgMap.TryGetValue(homeName ?? "", out PanelInfo? home) && home.UIBasePanel is not null ? RemoveUIToHome(home, tween) : GameTask.Completed;

    public GameTask HomePanel<T>(bool tween = true) where T : BasePanel => HomePanel(typeof(T).Name, tween);

    /// <summary>Takes a closed panel out of its layer: destroyed, or kept for the next open.</summary>
    public void RemoveUI(PanelInfo panelInfo)
    {
        if (panelInfo.UIBasePanel is not { } panel)
        {
            Log.Error("无法移除一个null panelInfo 数据 " + panelInfo.ResName);
            return;
        }

        foreach (List<PanelInfo> panels in m_AllPanelLayer)
        {
            panels.Remove(panelInfo);
        }

        if (!panel.PanelForeverCache && !panel.PanelTimeCache)
        {
            EngineObject.Destroy(panel.OwnerGameObject);
            panelInfo.Reset(null);
            return;
        }

        // It may open again, and then its options hold again.
        panel.ForceClose = false;
        panel.OwnerRectTransform.SetParent(UICache, keepWorldPose: false);
        panel.SetActive(false);
        if (!panel.PanelForeverCache)
        {
            panel.CacheTimeCountDownDestroyPanel();
        }
    }

    /// <summary>A panel opens: the others of its layer step aside as they like.</summary>
    private async GameTask AddUICloseElse(PanelInfo info)
    {
        if (!IsStacked(info))
        {
            return;
        }

        bool skip = info.UIBasePanel!.WindowSkipOtherCloseTween;
        List<PanelInfo> panels = m_AllPanelLayer[(int)EPanelLayer.Panel];
        for (int i = panels.Count - 1; i >= 0; i--)
        {
            // Others may have closed while one moved away.
            if (i >= panels.Count || panels[i] == info || panels[i].UIBasePanel is not { } panel)
            {
                continue;
            }

            (panel as IQaviBack)?.DoBackClose(info);
            switch (panel.StackOption)
            {
                case EPanelStackOption.None:
                    break;
                case EPanelStackOption.VisibleTween:
                    if (!skip)
                    {
                        await panel.InternalOnWindowCloseTween();
                    }

                    panel.SetActive(false);
                    break;
                case EPanelStackOption.Omit:
                    panel.Close(tween: true, ignoreElse: true);
                    break;
                default:
                    ReportUnlessKnown(panel.StackOption);
                    panel.SetActive(false);
                    break;
            }
        }
    }

    /// <summary>A panel closes: the nearest one below that stays for good comes back.</summary>
    private async GameTask RemoveUIAddElse(PanelInfo info)
    {
        if (!IsStacked(info))
        {
            return;
        }

        bool skip = info.UIBasePanel!.WindowSkipOtherOpenTween;
        List<PanelInfo> panels = m_AllPanelLayer[(int)EPanelLayer.Panel];
        for (int i = panels.Count - 1; i >= 0; i--)
        {
            if (panels[i] == info || panels[i].UIBasePanel is not { } panel)
            {
                continue;
            }

            (panel as IQaviBack)?.DoBackAdd(info);
            switch (panel.StackOption)
            {
                case EPanelStackOption.None:
                    return;
                case EPanelStackOption.Omit:
                    continue;
                case EPanelStackOption.VisibleTween:
                    panel.SetActive(true);
                    if (!skip)
                    {
                        await panel.InternalOnWindowOpenTween();
                    }

                    return;
                default:
                    ReportUnlessKnown(panel.StackOption);
                    panel.SetActive(true);
                    return;
            }
        }
    }

    private async GameTask RemoveUIToHome(PanelInfo home, bool tween)
    {
        if (home.UIBasePanel is not { Layer: EPanelLayer.Panel } homePanel)
        {
            return;
        }

        bool skip = homePanel.WindowSkipOtherCloseTween;
        foreach (PanelInfo info in m_AllPanelLayer[(int)EPanelLayer.Panel].AsEnumerable().Reverse().ToArray())
        {
            if (info == home)
            {
                ReportUnlessKnown(homePanel.StackOption);
                homePanel.SetActive(true);
                if (homePanel.StackOption == EPanelStackOption.VisibleTween && tween && !homePanel.WindowSkipHomeOpenTween)
                {
                    await homePanel.InternalOnWindowOpenTween();
                }

                continue;
            }

            (info.UIBasePanel as IQaviBack)?.DoBackHome(home);
            GameTask close = ClosePanelAsync(info.Name, tween && !skip, ignoreElse: true);
            if (!skip)
            {
                await close;
            }
        }
    }

    private static bool IsStacked(PanelInfo info) => info.UIBasePanel is { Layer: EPanelLayer.Panel, PanelIgnoreBack: false };

    private static void ReportUnlessKnown(EPanelStackOption option)
    {
        if (!Enum.IsDefined(option))
        {
            Log.Error($"新增类型未实现 {option}");
        }
    }

    private PanelInfo[] AllOpen() => [.. m_AllPanelLayer.SelectMany(static panels => panels).Where(static info => info.UIBasePanel is not null)];
}
