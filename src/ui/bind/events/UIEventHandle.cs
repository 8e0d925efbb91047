/*
 * Remembers where one handler stands in an event's list, so that the subscription can be ended
 * from the handle alone. UIEventList.Add takes a handle, appends it and passes list, node, handler
 * and a rising number to Init; Dispose uses list and node to undo that. The sealed classes only
 * fix the delegate for none to five arguments.
 */
namespace QaviBind;

/// <summary>One subscription: what <c>Add</c> returns and <c>Remove</c> takes.</summary>
public abstract class UIEventHandle<TSelf, THandler>
    where TSelf : UIEventHandle<TSelf, THandler>
    where THandler : Delegate
{
    private LinkedList<TSelf>? m_UIEventList;
    private LinkedListNode<TSelf>? m_UIEventNode;
    private THandler? m_UIEventParamDelegate;

    public THandler? UIEventParamDelegate => m_UIEventParamDelegate;

    /// <summary>Rises with each subscription, so that a pass that lost its place finds it again.</summary>
    internal long Number { get; private set; }

    /// <summary>Leaves the list it stands in, if any.</summary>
    public void Dispose()
    {
        // A removed node has no List, so a handle already taken out by Remove, or disposed twice,
        // changes nothing here.
        if (m_UIEventList is not null && m_UIEventNode is not null && ReferenceEquals(m_UIEventNode.List, m_UIEventList))
        {
            m_UIEventList.Remove(m_UIEventNode);
        }

        m_UIEventList = null;
        m_UIEventNode = null;
    }

    internal TSelf Init(LinkedList<TSelf> list, LinkedListNode<TSelf> node, THandler? handler, long number)
    {
        m_UIEventList = list;
        m_UIEventNode = node;
        m_UIEventParamDelegate = handler;
        Number = number;
        // Holds because each sealed class below passes itself as TSelf; the constraint alone does
        // not force that.
        return (TSelf)this;
    }
}

public sealed class UIEventHandleP0 : UIEventHandle<UIEventHandleP0, UIEventDelegate>;

public sealed class UIEventHandleP1<P1> : UIEventHandle<UIEventHandleP1<P1>, UIEventDelegate<P1>>;

public sealed class UIEventHandleP2<P1, P2> : UIEventHandle<UIEventHandleP2<P1, P2>, UIEventDelegate<P1, P2>>;

public sealed class UIEventHandleP3<P1, P2, P3> : UIEventHandle<UIEventHandleP3<P1, P2, P3>, UIEventDelegate<P1, P2, P3>>;

public sealed class UIEventHandleP4<P1, P2, P3, P4> : UIEventHandle<UIEventHandleP4<P1, P2, P3, P4>, UIEventDelegate<P1, P2, P3, P4>>;

public sealed class UIEventHandleP5<P1, P2, P3, P4, P5> : UIEventHandle<UIEventHandleP5<P1, P2, P3, P4, P5>, UIEventDelegate<P1, P2, P3, P4, P5>>;
