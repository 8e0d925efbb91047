/*
 * Takes a panel from its class or name to being open. The public overloads only pack their
 * arguments into a delegate, and Open runs the shared steps: find or make the panel, place it in
 * its layer, run the delegate, then settle the outcome. Panels are reused while their PanelInfo
 * still holds one. Since other code can run at every await, m_PanelOpening refuses a second
 * creation of the same name, a closing panel is waited for, and Open checks that its panel is
 * still the current one before finishing.
 */
using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Engine.Maths;

namespace QaviFramework;

/// <summary>Opening panels at once, past the queue.</summary>
public sealed partial class PanelMgr
{
    /// <summary>
    /// Names whose panel is being created right now. An entry is gone again before the panel's own
    /// Open runs.
    /// </summary>
    private readonly HashSet<string> m_PanelOpening = [];

    /// <summary>The panel is being made at this moment: a second open would be refused.</summary>
    public bool PanelIsOpening(string name) => m_PanelOpening.Contains(name);

    /// <summary>By class. The panel is given also when its own part of opening failed; it is closed again then.</summary>
    public GameTask<T?> OpenPanelAsync<T>() where T : BasePanel, new() => OpenPanelAsync<T>(static panel => panel.Open());

    public GameTask<T?> OpenPanelAsync<T, P1>(P1 p1) where T : BasePanel, IQaviOpen<P1>, new() => OpenPanelAsync<T>(panel => panel.Open(p1));

    public GameTask<T?> OpenPanelAsync<T, P1, P2>(P1 p1, P2 p2) where T : BasePanel, IQaviOpen<P1, P2>, new() =>
        OpenPanelAsync<T>(panel => panel.Open(p1, p2));

    public GameTask<T?> OpenPanelAsync<T, P1, P2, P3>(P1 p1, P2 p2, P3 p3) where T : BasePanel, IQaviOpen<P1, P2, P3>, new() =>
        OpenPanelAsync<T>(panel => panel.Open(p1, p2, p3));

    public GameTask<T?> OpenPanelAsync<T, P1, P2, P3, P4>(P1 p1, P2 p2, P3 p3, P4 p4) where T : BasePanel, IQaviOpen<P1, P2, P3, P4>, new() =>
        OpenPanelAsync<T>(panel => panel.Open(p1, p2, p3, p4));

    public GameTask<T?> OpenPanelAsync<T, P1, P2, P3, P4, P5>(P1 p1, P2 p2, P3 p3, P4 p4, P5 p5) where T : BasePanel, IQaviOpen<P1, P2, P3, P4, P5>, new() =>
        OpenPanelAsync<T>(panel => panel.Open(p1, p2, p3, p4, p5));

    public void OpenPanel<T>() where T : BasePanel, new() => OpenPanelAsync<T>().Forget();

    public void OpenPanel<T, P1>(P1 p1) where T : BasePanel, IQaviOpen<P1>, new() => OpenPanelAsync<T, P1>(p1).Forget();

    public void OpenPanel<T, P1, P2>(P1 p1, P2 p2) where T : BasePanel, IQaviOpen<P1, P2>, new() => OpenPanelAsync<T, P1, P2>(p1, p2).Forget();

    public void OpenPanel<T, P1, P2, P3>(P1 p1, P2 p2, P3 p3) where T : BasePanel, IQaviOpen<P1, P2, P3>, new() =>
        OpenPanelAsync<T, P1, P2, P3>(p1, p2, p3).Forget();

    public void OpenPanel<T, P1, P2, P3, P4>(P1 p1, P2 p2, P3 p3, P4 p4) where T : BasePanel, IQaviOpen<P1, P2, P3, P4>, new() =>
        OpenPanelAsync<T, P1, P2, P3, P4>(p1, p2, p3, p4).Forget();

    public void OpenPanel<T, P1, P2, P3, P4, P5>(P1 p1, P2 p2, P3 p3, P4 p4, P5 p5) where T : BasePanel, IQaviOpen<P1, P2, P3, P4, P5>, new() =>
        OpenPanelAsync<T, P1, P2, P3, P4, P5>(p1, p2, p3, p4, p5).Forget();

    /// <summary>By name.</summary>
    public GameTask OpenPanelAsync(string pageName) => Open(pageName, static panel => panel.Open());

    /// <summary>By name; the panel gets the argument in a bag.</summary>
    public async GameTask<BasePanel?> OpenPanelAsync(string panelName, object? param)
    {
        // An unknown name ends here with null, before Open would log its error for it.
        if (GetPanelInfo(panelName) is null)
        {
            return null;
        }

        return await Open(panelName, async panel =>
        {
            // Fetched inside the delegate, so a bag is taken only once the panel stands ready.
            ParamVo bag = ParamVo.Get(param);
            try
            {
                return await panel.Open(bag);
            }
            finally
            {
                // The bag goes back as soon as the panel's Open ends, also after an exception. A
                // panel that needs the values later must take them out before that.
                ParamVo.Put(bag);
            }
        });
    }

    public GameTask<BasePanel?> OpenPanelAsync(string panelName, object? param1, object? param2) => OpenWithAll(panelName, param1, param2);

    public GameTask<BasePanel?> OpenPanelAsync(string panelName, object? param1, object? param2, object? param3) => OpenWithAll(panelName, param1, param2, param3);

    public GameTask<BasePanel?> OpenPanelAsync(string panelName, object? param1, object? param2, object? param3, object? param4) =>
        OpenWithAll(panelName, param1, param2, param3, param4);

    /// <summary>
    /// All values end up in one flat list: four parameters and a paramMore of two give six entries.
    /// paramMore may be empty but not null, because spreading null throws.
    /// </summary>
    public GameTask<BasePanel?> OpenPanelAsync(string panelName, object? param1, object? param2, object? param3, object? param4, object?[] paramMore) =>
        OpenWithAll(panelName, [param1, param2, param3, param4, .. paramMore]);

    public void OpenPanel(string pageName) => OpenPanelAsync(pageName).Forget();

    public void OpenPanel(string panelName, object? param) => OpenPanelAsync(panelName, param).Forget();

    public void OpenPanel(string panelName, object? param1, object? param2) => OpenPanelAsync(panelName, param1, param2).Forget();

    public void OpenPanel(string panelName, object? param1, object? param2, object? param3) => OpenPanelAsync(panelName, param1, param2, param3).Forget();

    public void OpenPanel(string panelName, object? param1, object? param2, object? param3, object? param4) =>
        OpenPanelAsync(panelName, param1, param2, param3, param4).Forget();

    public void OpenPanel(string panelName, object? param1, object? param2, object? param3, object? param4, object?[] paramMore) =>
        OpenPanelAsync(panelName, param1, param2, param3, param4, paramMore).Forget();

    /// <summary>
    /// The class is turned into its registered name; a class without a binding gives null, which
    /// OpenPanelStartAsync refuses as an empty name.
    /// </summary>
    private async GameTask<T?> OpenPanelAsync<T>(Func<BasePanel, GameTask<bool>> open) where T : BasePanel => (T?)await Open(GetPanelName<T>(), open);

    /// <summary>
    /// The panel receives the list as the single argument in its bag. The list returns to the pool
    /// once the whole opening is over, so a panel must not hold on to it.
    /// </summary>
    private async GameTask<BasePanel?> OpenWithAll(string panelName, params object?[] all)
    {
        List<object?> list = ListPool<object?>.Get();
        list.AddRange(all);
        try
        {
            return await OpenPanelAsync(panelName, (object)list);
        }
        finally
        {
            ListPool<object?>.Put(list);
        }
    }

    private async GameTask<BasePanel?> Open(string? panelName, Func<BasePanel, GameTask<bool>> open)
    {
        // The panel is kept in a local because info may lose it or get another during the awaits
        // below.
        if (await OpenPanelStartAsync(panelName) is not { UIBasePanel: { } panel } info)
        {
            return null;
        }

        bool success = false;
        await OpenPanelBefore(info);
        try
        {
            success = await open(panel);
        }
        catch (Exception error)
        {
            // A throwing panel counts as a failed one: success stays false, and OpenPanelAfter
            // closes it.
            Log.Error("panel=" + info.ResName + ", err=" + error.Message + error.StackTrace);
        }

        // Closed meanwhile: what is open under this name now is another one's affair.
        if (info.UIBasePanel == panel)
        {
            await OpenPanelAfter(info, success);
        }

        return panel;
    }

    /// <summary>Finds or makes the panel and puts it into its layer.</summary>
    private async GameTask<PanelInfo?> OpenPanelStartAsync(string? panelName)
    {
        if (string.IsNullOrEmpty(panelName))
        {
            Log.Error("<color=red> 无法打开 这是一个空名称 </color>");
            return null;
        }

        if (GetPanelInfo(panelName) is not { } info)
        {
            Log.Error("请检查 " + panelName + " 没有获取到PanelInfo  1. 必须继承IPanel 的才可行  2. 检查是否没有注册上");
            return null;
        }

        if (info.IsClosing)
        {
            // The panel on its way out would take this open with it.
            await GameTask.While(() => info.IsClosing);
        }

        // Asked only after the wait, since closing may have removed the panel. One that is still
        // there, hidden or cached, is used again without a new creation.
        if (info.UIBasePanel is null && !await Make(info))
        {
            return null;
        }

        // Also done for a panel that was there already: it moves in front of its equals and its
        // countdown to destruction stops.
        AddUI(info);
        return info;
    }

    /// <summary>
    /// Creates the panel and stores it in info. False means that info got no panel, and the opening
    /// ends.
    /// </summary>
    private async GameTask<bool> Make(PanelInfo info)
    {
        // Add returns false when the name is already in the set, so test and entry are one step.
        // The second caller is refused, not queued.
        if (!m_PanelOpening.Add(info.Name))
        {
            Log.Error("请检查 " + info.Name + " 正在异步打开中 请勿重复调用 请检查代码是否一瞬间频繁调用");
            return false;
        }

        UIBase? made = null;
        try
        {
            made = await QaviFactory.CreatePanelAsync(info);
        }
        catch (Exception error)
        {
            Log.Exception(error);
        }
        finally
        {
            // In the finally, so that a failed creation does not block the name for later
            // attempts.
            m_PanelOpening.Remove(info.Name);
        }

        if (Disposed)
        {
            // The game begins anew, and everything of the last one goes.
            return false;
        }

        if (made is null)
        {
            Log.Error("面板[" + info.Name + "]没有创建成功，packName=" + info.PkgName + ", resName=" + info.ResName);
            return false;
        }

        // The new panel stays hidden until its own opening shows it.
        made.SetActive(false);
        info.Reset(made);
        // Reset refuses anything that is not a BasePanel, so the property may still be null here
        // and in the return below.
        if (info.UIBasePanel is { IsFullPanel: true })
        {
            Image ground = made.OwnerGameObject.GetOrAddComponent<Image>();
            ground.Colour = Colour.Black;
            // The black ground is only for the eye and takes no hits itself.
            ground.CatchesHits = false;
        }

        return info.UIBasePanel is not null;
    }

    /// <summary>
    /// WindowFitstOpen decides when AddUICloseElse runs: when false, here and awaited before the
    /// panel opens; when true, in OpenPanelAfter, and then only if the opening succeeded.
    /// </summary>
    private GameTask OpenPanelBefore(PanelInfo info) => info.UIBasePanel!.WindowFitstOpen ? GameTask.Completed : AddUICloseElse(info);

    /// <summary>
    /// Expects info to hold the panel still, which Open has checked just before the call.
    /// </summary>
    private async GameTask OpenPanelAfter(PanelInfo info, bool success)
    {
        if (!success)
        {
            info.UIBasePanel!.Close();
        }
        else if (info.UIBasePanel!.WindowFitstOpen)
        {
            await AddUICloseElse(info);
        }

        // Comes last, so that the dark sheet follows the outcome, whether the panel opened or was
        // told to close.
        CheckTranslucentBlackground();
    }
}
