using QaviBind;
using Tovan.Engine;

namespace QaviFramework;

/// <summary>The views inside a panel. One of them is the current one, which others replace; popups open over it.</summary>
public abstract partial class BasePanel
{
    private readonly Dictionary<string, BaseView> m_ExistView = [];
    private readonly Dictionary<string, RectTransform> m_ViewParent = [];
    private readonly HashSet<string> m_ViewOpening = [];
    private UIPanelSplitData m_PanelSplitData = null!;
    private BaseView? u_CurrentOpenView;

    /// <summary>Empty before the first view. A view that closed itself still counts until another one opens.</summary>
    public string CurrentOpenViewName => u_CurrentOpenView?.UIResName ?? "";

    /// <summary>The view is being made at this moment.</summary>
    public bool ViewIsOpening(string name) => m_ViewOpening.Contains(name);

    /// <summary>Opens one of the panel's views; none when the panel has no place for it or it is already being made.</summary>
    protected GameTask<T?> OpenViewAsync<T>() where T : BaseView, new() =>
        OpenView(GetView<T>(), static view => view.Open());

    protected GameTask<T?> OpenViewAsync<T, P1>(P1 p1) where T : BaseView, IQaviOpen<P1>, new() =>
        OpenView(GetView<T>(), view => view.Open(p1));

    protected GameTask<T?> OpenViewAsync<T, P1, P2>(P1 p1, P2 p2) where T : BaseView, IQaviOpen<P1, P2>, new() =>
        OpenView(GetView<T>(), view => view.Open(p1, p2));

    protected GameTask<T?> OpenViewAsync<T, P1, P2, P3>(P1 p1, P2 p2, P3 p3) where T : BaseView, IQaviOpen<P1, P2, P3>, new() =>
        OpenView(GetView<T>(), view => view.Open(p1, p2, p3));

    protected GameTask<T?> OpenViewAsync<T, P1, P2, P3, P4>(P1 p1, P2 p2, P3 p3, P4 p4) where T : BaseView, IQaviOpen<P1, P2, P3, P4>, new() =>
        OpenView(GetView<T>(), view => view.Open(p1, p2, p3, p4));

    protected GameTask<T?> OpenViewAsync<T, P1, P2, P3, P4, P5>(P1 p1, P2 p2, P3 p3, P4 p4, P5 p5) where T : BaseView, IQaviOpen<P1, P2, P3, P4, P5>, new() =>
        OpenView(GetView<T>(), view => view.Open(p1, p2, p3, p4, p5));

    protected void OpenView<T>() where T : BaseView, new() => OpenViewAsync<T>().Forget();

    protected void OpenView<T, P1>(P1 p1) where T : BaseView, IQaviOpen<P1>, new() => OpenViewAsync<T, P1>(p1).Forget();

    protected void OpenView<T, P1, P2>(P1 p1, P2 p2) where T : BaseView, IQaviOpen<P1, P2>, new() => OpenViewAsync<T, P1, P2>(p1, p2).Forget();

    protected void OpenView<T, P1, P2, P3>(P1 p1, P2 p2, P3 p3) where T : BaseView, IQaviOpen<P1, P2, P3>, new() =>
        OpenViewAsync<T, P1, P2, P3>(p1, p2, p3).Forget();

    protected void OpenView<T, P1, P2, P3, P4>(P1 p1, P2 p2, P3 p3, P4 p4) where T : BaseView, IQaviOpen<P1, P2, P3, P4>, new() =>
        OpenViewAsync<T, P1, P2, P3, P4>(p1, p2, p3, p4).Forget();

    protected void OpenView<T, P1, P2, P3, P4, P5>(P1 p1, P2 p2, P3 p3, P4 p4, P5 p5) where T : BaseView, IQaviOpen<P1, P2, P3, P4, P5>, new() =>
        OpenViewAsync<T, P1, P2, P3, P4, P5>(p1, p2, p3, p4, p5).Forget();

    private void InitPanelViewData()
    {
        m_PanelSplitData = m_CDETable.PanelSplitData;
        CreateCommonView();
        AddViewParent(m_PanelSplitData.AllCommonView);
        AddViewParent(m_PanelSplitData.AllCreateView);
        AddViewParent(m_PanelSplitData.AllPopupView);
    }

    /// <summary>Takes over the views that the layout holds already.</summary>
    private void CreateCommonView()
    {
        foreach (RectTransform parent in m_PanelSplitData.AllCommonView)
        {
            string name = ViewNameOf(parent);
            if (parent.FindChildByName(name) is not { } child)
            {
                Log.Error(name + " 当前通用View 不存在于父级下 所以无法自动创建 将会动态创建");
                continue;
            }

            UIBase? view = child.GetComponent<UIBindCDETable>()?.UIBase ?? QaviFactory.CreateCommon(UIPkgName, name, child.SceneObject);
            if (view is BaseView known)
            {
                m_ExistView.Add(name, known);
            }
            else if (view is not null)
            {
                Log.Error(name + " 不应该存在的错误 当前创建的View 不是BaseView");
            }
        }
    }

    private void AddViewParent(List<RectTransform> listParent)
    {
        foreach (RectTransform parent in listParent)
        {
            m_ViewParent.Add(ViewNameOf(parent), parent);
        }
    }

    private static string ViewNameOf(RectTransform parent) => parent.Name.Replace("Parent", "", StringComparison.Ordinal);

    private RectTransform? GetViewParent(string viewName) => m_ViewParent.GetValueOrDefault(viewName);

    private async GameTask<T?> GetView<T>() where T : BaseView, new() =>
        (T?)await GetView(typeof(T).Name, static parent => QaviFactory.InstantiateAsync(typeof(T), parent));

    /// <summary>The view as it is, or a new one.</summary>
    private async GameTask<BaseView?> GetView(string viewName, Func<RectTransform, GameTask<UIBase?>?> create)
    {
        if (GetViewParent(viewName) is not { } parent)
        {
            Log.Error("不存在这个View  请检查 " + viewName);
            return null;
        }

        if (m_ExistView.TryGetValue(viewName, out BaseView? known))
        {
            return known;
        }

        if (!m_ViewOpening.Add(viewName))
        {
            Log.Error("请检查 " + viewName + " 正在异步打开中 请勿重复调用 请检查代码是否一瞬间频繁调用");
            return null;
        }

        // Only what was really made is remembered, so that a view can be tried again after a failure.
        try
        {
            BaseView? view = create(parent) is { } making ? (BaseView?)await making : null;
            if (view is not null)
            {
                m_ExistView.Add(viewName, view);
            }

            return view;
        }
        finally
        {
            m_ViewOpening.Remove(viewName);
        }
    }

    private async GameTask<T?> OpenView<T>(GameTask<T?> getting, Func<T, GameTask<bool>> open) where T : BaseView
    {
        if (await getting is not { } view)
        {
            return null;
        }

        bool success = false;
        await OpenViewBefore(view);
        try
        {
            success = await open(view);
        }
        catch (Exception error)
        {
            Log.Error("ResName=" + view.UIResName + ", err=" + error.Message + error.StackTrace);
        }

        await OpenViewAfter(view, success);
        return view;
    }

    private GameTask OpenViewBefore(BaseView view) => view.WindowFitstOpen ? GameTask.Completed : CloseLastView(view);

    private GameTask OpenViewAfter(BaseView view, bool success)
    {
        if (!success)
        {
            view.Close(tween: false);
            return GameTask.Completed;
        }

        return view.WindowFitstOpen ? CloseLastView(view) : GameTask.Completed;
    }

    /// <summary>The view becomes the current one; the last one steps aside as it likes.</summary>
    private async GameTask CloseLastView(BaseView view)
    {
        if (view.ViewWindowType != EViewWindowType.View)
        {
            return;
        }

        if (u_CurrentOpenView is { } previous && previous != view)
        {
            switch (previous.StackOption)
            {
                case EViewStackOption.None:
                    break;
                case EViewStackOption.VisibleTween:
                    await previous.CloseAsync(!view.WindowSkipOtherCloseTween);
                    break;
                default:
                    previous.SetActive(false);
                    break;
            }
        }

        u_CurrentOpenView = view;
    }
}
