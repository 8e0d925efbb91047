using QaviFramework;

namespace QaviBind;

/// <summary>What all events share: subscriptions in order, which may come and go while the event is being raised.</summary>
public abstract class UIEventList<THandle, THandler> : UIEventBase
    where THandle : UIEventHandle<THandle, THandler>, new()
    where THandler : Delegate
{
    private static long s_lastNumber;

    private LinkedList<THandle>? m_UIEventDelegates;

    private protected UIEventList()
    {
    }

    private protected UIEventList(string name) : base(name)
    {
    }

    /// <summary>None before the first subscription and after <see cref="Clear"/>.</summary>
    public LinkedList<THandle>? UIEventDelegates => m_UIEventDelegates;

    private protected abstract QaviFramework.ObjectPool<THandle> Pool { get; }

    /// <summary>Appends a subscription. Keep the handle for <see cref="Remove"/>.</summary>
    public THandle Add(THandler? handler)
    {
        m_UIEventDelegates ??= LinkedListPool<THandle>.Get();
        if (handler is null)
        {
            Logger.LogError(EventName + " 添加了一个空回调");
        }

        THandle handle = Pool.Get();
        return handle.Init(m_UIEventDelegates, m_UIEventDelegates.AddLast(handle), handler, ++s_lastNumber);
    }

    /// <summary>True when the handle belonged to this event.</summary>
    public bool Remove(THandle? handle)
    {
        m_UIEventDelegates ??= LinkedListPool<THandle>.Get();
        if (handle is null)
        {
            Logger.LogError(EventName + " UIEventParamHandle == null");
            return false;
        }

        return m_UIEventDelegates.Remove(handle);
    }

    public override bool Clear()
    {
        if (m_UIEventDelegates is not { } list)
        {
            return false;
        }

        while (list.First is { } first)
        {
            Pool.Release(first.Value);
        }

        LinkedListPool<THandle>.Release(list);
        m_UIEventDelegates = null;
        return true;
    }

    private protected Pass Begin()
    {
        if (m_UIEventDelegates is null)
        {
            Logger.LogWarning(EventName + " 未绑定任何事件");
        }

        return new Pass(this);
    }

    /// <summary>Walks the living list without copying it. Who is removed before its turn is not called, who comes behind the next one still is.</summary>
    private protected struct Pass(UIEventList<THandle, THandler> owner)
    {
        private LinkedListNode<THandle>? _next = owner.m_UIEventDelegates?.First;
        private long _number;

        public THandler Handler { get; private set; } = null!;

        public bool MoveNext()
        {
            if (_next is { List: null })
            {
                // The handler just called has taken the next one out.
                _next = owner.m_UIEventDelegates?.First;
                while (_next is not null && _next.Value.Number <= _number)
                {
                    _next = _next.Next;
                }
            }

            while (_next is { } at)
            {
                _next = at.Next;
                _number = at.Value.Number;
                if (at.Value.UIEventParamDelegate is { } handler)
                {
                    Handler = handler;
                    return true;
                }
            }

            return false;
        }
    }
}
