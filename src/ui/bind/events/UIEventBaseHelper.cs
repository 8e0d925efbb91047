/*
 * Bridges between code that knows argument types and events held only as UIEventBase.
 * CreatorUIEventBase builds an event class from a list of kinds; the Invoke, AddEvent and
 * RemoveEvent overloads test the event for the matching generic type and delegate to it. When the
 * test fails, Complain logs the types used beside the kinds the event wants, and the caller gets
 * null, false or no call instead of an exception. The remaining methods compare kinds or write
 * them out, partly for that message.
 */
using System.Globalization;
using System.Text;
using QaviFramework;

namespace QaviBind;

/// <summary>Makes screen events from kinds of arguments, and raises or hears them through their base type. Wrong argument types are logged, with what the event wants.</summary>
public static class UIEventBaseHelper
{
    /// <summary>
    /// Must equal the last index of s_events.
    /// </summary>
    private const int MostArguments = 5;

    /// <summary>
    /// Indexed by argument count, so the order matters: entry 2 takes two arguments. Entry 0 is not
    /// generic and is used as it stands.
    /// </summary>
    private static readonly Type[] s_events =
        [typeof(UIEventP0), typeof(UIEventP1<>), typeof(UIEventP2<,>), typeof(UIEventP3<,,>), typeof(UIEventP4<,,,>), typeof(UIEventP5<,,,,>)];

    /// <summary>None, with errors in the log, for more than five arguments.</summary>
    public static UIEventBase? CreatorUIEventBase(string name, IReadOnlyList<EUIEventParamType> kinds)
    {
        // Checked before the table is indexed, which would otherwise run past its end.
        if (kinds.Count > MostArguments)
        {
            Logger.LogError("最高支持5个参数 如果还想支持就自己扩展 {0}", kinds.Count);
            Logger.LogError(name + " 动态创建泛型事件 失败 请检查原因");
            return null;
        }

        // For the kinds Int and Float, entry 2 is closed over the two types that GetParamType
        // returns, in that order.
        Type type = kinds.Count == 0 ? s_events[0] : s_events[kinds.Count].MakeGenericType([.. kinds.Select(UIEventParamTypeHelper.GetParamType)]);
        // Needs a parameterless constructor on each event class; the name is therefore set
        // afterwards.
        UIEventBase made = (UIEventBase)Activator.CreateInstance(type)!;
        made.SetName(name);
        // Stores a copy of the kinds, which ParamEquals and the error message read later.
        made.RefreshAllEventParamType(kinds);
        return made;
    }

    /// <summary>
    /// Fits only events without arguments; for others the subscribers are not called and the
    /// mismatch is logged.
    /// </summary>
    public static void Invoke(UIEventBase uiEvent)
    {
        if (uiEvent is IUIEventInvoke fitting)
        {
            fitting.Invoke();
        }
        else
        {
            Complain("调用", uiEvent);
        }
    }

    /// <summary>
    /// P1 is the compile-time type of the argument. An int does not reach an event of float, and a
    /// value held in an object variable looks for an event of object.
    /// </summary>
    public static void Invoke<P1>(UIEventBase uiEvent, P1 p1)
    {
        if (uiEvent is IUIEventInvoke<P1> fitting)
        {
            fitting.Invoke(p1);
        }
        else
        {
            Complain("调用", uiEvent, typeof(P1));
        }
    }

    /// <summary>
    /// Order counts: an event of int and string does not accept string and int.
    /// </summary>
    public static void Invoke<P1, P2>(UIEventBase uiEvent, P1 p1, P2 p2)
    {
        if (uiEvent is IUIEventInvoke<P1, P2> fitting)
        {
            fitting.Invoke(p1, p2);
        }
        else
        {
            Complain("调用", uiEvent, typeof(P1), typeof(P2));
        }
    }

    /// <summary>
    /// All three types must match; one that differs stops the whole call.
    /// </summary>
    public static void Invoke<P1, P2, P3>(UIEventBase uiEvent, P1 p1, P2 p2, P3 p3)
    {
        if (uiEvent is IUIEventInvoke<P1, P2, P3> fitting)
        {
            fitting.Invoke(p1, p2, p3);
        }
        else
        {
            Complain("调用", uiEvent, typeof(P1), typeof(P2), typeof(P3));
        }
    }

    public static void Invoke<P1, P2, P3, P4>(UIEventBase uiEvent, P1 p1, P2 p2, P3 p3, P4 p4)
    {
        if (uiEvent is IUIEventInvoke<P1, P2, P3, P4> fitting)
        {
            fitting.Invoke(p1, p2, p3, p4);
        }
        else
        {
            Complain("调用", uiEvent, typeof(P1), typeof(P2), typeof(P3), typeof(P4));
        }
    }

    /// <summary>
    /// The widest form, in step with MostArguments.
    /// </summary>
    public static void Invoke<P1, P2, P3, P4, P5>(UIEventBase uiEvent, P1 p1, P2 p2, P3 p3, P4 p4, P5 p5)
    {
        if (uiEvent is IUIEventInvoke<P1, P2, P3, P4, P5> fitting)
        {
            fitting.Invoke(p1, p2, p3, p4, p5);
        }
        else
        {
            Complain("调用", uiEvent, typeof(P1), typeof(P2), typeof(P3), typeof(P4), typeof(P5));
        }
    }

    /// <summary>
    /// Tests for the class rather than the invoke interface, because Add and its typed handle
    /// belong to the class. Keep the returned handle, since RemoveEvent asks for it; null means
    /// that the event takes arguments and nothing was added.
    /// </summary>
    public static UIEventHandleP0? AddEvent(UIEventBase uiEvent, UIEventDelegate? handler) =>
        uiEvent is UIEventP0 fitting ? fitting.Add(handler) : Complain<UIEventHandleP0>("添加", uiEvent);

    /// <summary>
    /// The handler's parameter type has to be the event's own, or null is returned after logging.
    /// </summary>
    public static UIEventHandleP1<P1>? AddEvent<P1>(UIEventBase uiEvent, UIEventDelegate<P1>? handler) =>
        uiEvent is UIEventP1<P1> fitting ? fitting.Add(handler) : Complain<UIEventHandleP1<P1>>("添加", uiEvent, typeof(P1));

    public static UIEventHandleP2<P1, P2>? AddEvent<P1, P2>(UIEventBase uiEvent, UIEventDelegate<P1, P2>? handler) =>
        uiEvent is UIEventP2<P1, P2> fitting ? fitting.Add(handler) : Complain<UIEventHandleP2<P1, P2>>("添加", uiEvent, typeof(P1), typeof(P2));

    public static UIEventHandleP3<P1, P2, P3>? AddEvent<P1, P2, P3>(UIEventBase uiEvent, UIEventDelegate<P1, P2, P3>? handler) =>
        uiEvent is UIEventP3<P1, P2, P3> fitting ? fitting.Add(handler) : Complain<UIEventHandleP3<P1, P2, P3>>("添加", uiEvent, typeof(P1), typeof(P2), typeof(P3));

    public static UIEventHandleP4<P1, P2, P3, P4>? AddEvent<P1, P2, P3, P4>(UIEventBase uiEvent, UIEventDelegate<P1, P2, P3, P4>? handler) =>
        uiEvent is UIEventP4<P1, P2, P3, P4> fitting ? fitting.Add(handler) : Complain<UIEventHandleP4<P1, P2, P3, P4>>("添加", uiEvent, typeof(P1), typeof(P2), typeof(P3), typeof(P4));

    public static UIEventHandleP5<P1, P2, P3, P4, P5>? AddEvent<P1, P2, P3, P4, P5>(UIEventBase uiEvent, UIEventDelegate<P1, P2, P3, P4, P5>? handler) =>
        uiEvent is UIEventP5<P1, P2, P3, P4, P5> fitting ? fitting.Add(handler) : Complain<UIEventHandleP5<P1, P2, P3, P4, P5>>("添加", uiEvent, typeof(P1), typeof(P2), typeof(P3), typeof(P4), typeof(P5));

    /// <summary>
    /// False comes either from a mismatch, which is logged here, or from Remove itself.
    /// </summary>
    public static bool RemoveEvent(UIEventBase uiEvent, UIEventHandleP0? handle) =>
        uiEvent is UIEventP0 fitting ? fitting.Remove(handle) : Complain("移除", uiEvent);

    /// <summary>
    /// The handle's type arguments pick the event type, so a handle from AddEvent fits the event it
    /// came from.
    /// </summary>
    public static bool RemoveEvent<P1>(UIEventBase uiEvent, UIEventHandleP1<P1>? handle) =>
        uiEvent is UIEventP1<P1> fitting ? fitting.Remove(handle) : Complain("移除", uiEvent, typeof(P1));

    public static bool RemoveEvent<P1, P2>(UIEventBase uiEvent, UIEventHandleP2<P1, P2>? handle) =>
        uiEvent is UIEventP2<P1, P2> fitting ? fitting.Remove(handle) : Complain("移除", uiEvent, typeof(P1), typeof(P2));

    public static bool RemoveEvent<P1, P2, P3>(UIEventBase uiEvent, UIEventHandleP3<P1, P2, P3>? handle) =>
        uiEvent is UIEventP3<P1, P2, P3> fitting ? fitting.Remove(handle) : Complain("移除", uiEvent, typeof(P1), typeof(P2), typeof(P3));

    public static bool RemoveEvent<P1, P2, P3, P4>(UIEventBase uiEvent, UIEventHandleP4<P1, P2, P3, P4>? handle) =>
        uiEvent is UIEventP4<P1, P2, P3, P4> fitting ? fitting.Remove(handle) : Complain("移除", uiEvent, typeof(P1), typeof(P2), typeof(P3), typeof(P4));

    public static bool RemoveEvent<P1, P2, P3, P4, P5>(UIEventBase uiEvent, UIEventHandleP5<P1, P2, P3, P4, P5>? handle) =>
        uiEvent is UIEventP5<P1, P2, P3, P4, P5> fitting ? fitting.Remove(handle) : Complain("移除", uiEvent, typeof(P1), typeof(P2), typeof(P3), typeof(P4), typeof(P5));

    /// <summary>
    /// Compares the stored kinds, not the generic type of the event. Count and order both matter,
    /// and two empty lists are equal.
    /// </summary>
    public static bool ParamEquals(UIEventBase uiEvent, IReadOnlyList<EUIEventParamType>? kinds) => ParamEquals(uiEvent.AllEventParamType, kinds);

    /// <summary>False when one of the lists is missing.</summary>
    public static bool ParamEquals(IReadOnlyList<EUIEventParamType>? kinds, IReadOnlyList<EUIEventParamType>? target) =>
        kinds is not null && target is not null && kinds.SequenceEqual(target);

    /// <summary>Such as "参数个数:2 , Int , Float".</summary>
    public static string GetAllParamTypeTips(IReadOnlyList<EUIEventParamType>? kinds) =>
        kinds is null ? "" : Join(string.Create(CultureInfo.InvariantCulture, $"参数个数:{kinds.Count}"), " , ", kinds);

    /// <summary>Such as " Int Float".</summary>
    public static string GetAllParamTypeToString(IReadOnlyList<EUIEventParamType> kinds) => Join("", " ", kinds);

    public static List<string> GetAllParamTypeToListString(IReadOnlyList<EUIEventParamType> kinds) => [.. kinds.Select(static kind => kind.ToString())];

    /// <summary>
    /// The separator goes before each kind, the first included, which is why an empty start leaves
    /// a leading space.
    /// </summary>
    private static string Join(string start, string before, IReadOnlyList<EUIEventParamType> kinds)
    {
        StringBuilder text = SbPool.Get().Append(start);
        foreach (EUIEventParamType kind in kinds)
        {
            text.Append(before).Append(kind);
        }

        // Returns the builder to its pool, so it must not be touched after this.
        return SbPool.PutAndToStr(text);
    }

    /// <summary>
    /// Gives AddEvent a null of the handle's type. T cannot be inferred from the arguments, so the
    /// inner call goes to the overload below and not back to itself.
    /// </summary>
    private static T? Complain<T>(string verb, UIEventBase uiEvent, params Type[] types)
        where T : class
    {
        Complain(verb, uiEvent, types);
        return null;
    }

    private static bool Complain(string verb, UIEventBase uiEvent, params Type[] types)
    {
        // Shows .NET names, while the wanted list shows kind names: raising a Float event with an
        // int logs Int32 as used and Float as wanted. Without arguments this part is left out.
        string used = types.Length == 0 ? "" : "-- 当前使用参数: " + string.Join(' ', types.Select(static type => type.Name)) + " ";
        Logger.LogError(verb + " 当前事件 " + uiEvent.EventName + " 参数不一致 " + used + "请使用: " + GetAllParamTypeTips(uiEvent.AllEventParamType));
        // Constant, so that RemoveEvent can return the complaint directly.
        return false;
    }
}
