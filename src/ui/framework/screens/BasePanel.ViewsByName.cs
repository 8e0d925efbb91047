/*
 * Opens a view of this panel when only its name or Type is at hand. The overloads lead to GetView,
 * which finds the view by name, and OpenView, which gets a lambda that calls the fitting Open.
 * Arguments typed object travel in a ParamVo; those with types of their own go to a matching
 * IQaviOpen. Bag and list are lent only until the open ends.
 */
using QaviBind;
using Tovan.Engine;

namespace QaviFramework;

/// <summary>Opening views whose class is only known by its name.</summary>
public abstract partial class BasePanel
{
    protected GameTask<BaseView?> OpenViewAsync(string viewName) => OpenView(GetView(viewName), static view => view.Open());

    /// <summary>The view gets the argument in a bag.</summary>
    protected GameTask<BaseView?> OpenViewAsync(string viewName, object? param) => OpenView(GetView(viewName), async view =>
    {
        ParamVo bag = ParamVo.Get(param);
        try
        {
            // Awaited here, because the finally would otherwise take the bag back while OnOpen may
            // still read it.
            return await view.Open(bag);
        }
        finally
        {
            ParamVo.Put(bag);
        }
    });

    /// <summary>
    /// Static types choose the overload: two variables typed object come here, an int and a string
    /// go to the generic one.
    /// </summary>
    protected GameTask<BaseView?> OpenViewAsync(string viewName, object? param1, object? param2) => OpenViewWithAll(viewName, param1, param2);

    protected GameTask<BaseView?> OpenViewAsync(string viewName, object? param1, object? param2, object? param3) => OpenViewWithAll(viewName, param1, param2, param3);

    protected GameTask<BaseView?> OpenViewAsync(string viewName, object? param1, object? param2, object? param3, object? param4) =>
        OpenViewWithAll(viewName, param1, param2, param3, param4);

    /// <summary>
    /// Four arguments and a paramMore of two become one flat list of six. A null paramMore throws.
    /// </summary>
    protected GameTask<BaseView?> OpenViewAsync(string viewName, object? param1, object? param2, object? param3, object? param4, object?[] paramMore) =>
        OpenViewWithAll(viewName, [param1, param2, param3, param4, .. paramMore]);

    /// <summary>The view gets the arguments as they are, if it has an <see cref="IQaviOpen{P1}"/> for them.</summary>
    protected GameTask<BaseView?> OpenViewAsync<P1>(string viewName, P1 p1) => OpenView(GetView(viewName), view => view.Open(p1));

    /// <summary>
    /// Types must match exactly: (5, "a") needs IQaviOpen&lt;int, string&gt;; one for long and
    /// string does not count.
    /// </summary>
    protected GameTask<BaseView?> OpenViewAsync<P1, P2>(string viewName, P1 p1, P2 p2) => OpenView(GetView(viewName), view => view.Open(p1, p2));

    protected GameTask<BaseView?> OpenViewAsync<P1, P2, P3>(string viewName, P1 p1, P2 p2, P3 p3) => OpenView(GetView(viewName), view => view.Open(p1, p2, p3));

    protected GameTask<BaseView?> OpenViewAsync<P1, P2, P3, P4>(string viewName, P1 p1, P2 p2, P3 p3, P4 p4) =>
        OpenView(GetView(viewName), view => view.Open(p1, p2, p3, p4));

    protected GameTask<BaseView?> OpenViewAsync<P1, P2, P3, P4, P5>(string viewName, P1 p1, P2 p2, P3 p3, P4 p4, P5 p5) =>
        OpenView(GetView(viewName), view => view.Open(p1, p2, p3, p4, p5));

    /// <summary>
    /// The short class name, without namespace, has to be the view's bound name.
    /// </summary>
    protected GameTask<BaseView?> OpenViewAsync(Type viewType) => OpenViewAsync(viewType.Name);

    protected GameTask<BaseView?> OpenViewAsync<P1>(Type viewType, P1 p1) => OpenViewAsync<P1>(viewType.Name, p1);

    protected GameTask<BaseView?> OpenViewAsync<P1, P2>(Type viewType, P1 p1, P2 p2) => OpenViewAsync<P1, P2>(viewType.Name, p1, p2);

    protected GameTask<BaseView?> OpenViewAsync<P1, P2, P3>(Type viewType, P1 p1, P2 p2, P3 p3) => OpenViewAsync<P1, P2, P3>(viewType.Name, p1, p2, p3);

    protected GameTask<BaseView?> OpenViewAsync<P1, P2, P3, P4>(Type viewType, P1 p1, P2 p2, P3 p3, P4 p4) =>
        OpenViewAsync<P1, P2, P3, P4>(viewType.Name, p1, p2, p3, p4);

    protected GameTask<BaseView?> OpenViewAsync<P1, P2, P3, P4, P5>(Type viewType, P1 p1, P2 p2, P3 p3, P4 p4, P5 p5) =>
        OpenViewAsync<P1, P2, P3, P4, P5>(viewType.Name, p1, p2, p3, p4, p5);

    /// <summary>
    /// Searches the panel's own package only; a name without a binding there gives null instead of
    /// a task.
    /// </summary>
    private GameTask<BaseView?> GetView(string viewName) =>
        GetView(viewName, parent => UIBindHelper.GetBindVoByPath(UIPkgName, viewName) is { } found ? QaviFactory.InstantiateAsync(found, parent) : null);

    private async GameTask<BaseView?> OpenViewWithAll(string viewName, params object?[] all)
    {
        List<object?> list = ListPool<object?>.Get();
        list.AddRange(all);
        try
        {
            // Without the cast the list would pick the generic overload and look for an IQaviOpen
            // of its type instead of going into a bag.
            return await OpenViewAsync(viewName, (object)list);
        }
        finally
        {
            ListPool<object?>.Put(list);
        }
    }
}
