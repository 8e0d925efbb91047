/*
 * Delivers events over three separate channels: by name, by type, and to listener objects. A named
 * event has one EventHandlers entry with a slot for each argument count, and the first listener in
 * a slot fixes its argument types. Events by type are combined delegates kept under a type id.
 * Listener objects stand in one list per struct type, which Trigger walks from the end while
 * RemoveListener corrects the positions of raises under way. Adding creates an entry where none
 * exists; removing and raising only look one up, so an unknown event does nothing.
 */
using SceneToolkit;

namespace Tovan.Core;

/// <summary>The event bus behind <see cref="Core.Event"/>.</summary>
public sealed class EventManager : IEventManager
{
    /// <summary>
    /// An entry outlives its listeners: taking off the last callback leaves the name and its typed
    /// handlers, so their argument types hold until RemoveEvent or RemoveAll.
    /// </summary>
    private readonly Dictionary<string, EventHandlers> _handlers = [];
    private readonly Dictionary<int, BuildInEvent> _typeHandlers = [];
    /// <summary>
    /// Lists stand in order of arrival, and none kept here is empty, because the key goes with its
    /// last listener.
    /// </summary>
    private readonly Dictionary<Type, List<IEventListener>> _subscribersList = [];

    // Which listener each trigger under way has come to, for listeners that take others off the list.
    private readonly List<(List<IEventListener> Subscribers, int Position)> _triggers = [];

    public void AddListener<T>(IEventListener<T> listener) where T : struct
    {
        // Listeners are told apart by reference, so one object stands once in the list of a type,
        // though it may join the lists of several types.
        if (listener is null || SubscriptionExists(typeof(T), listener))
        {
            return;
        }

        if (!_subscribersList.TryGetValue(typeof(T), out List<IEventListener>? subscribers))
        {
            _subscribersList[typeof(T)] = subscribers = [];
        }

        subscribers.Add(listener);
    }

    public void RemoveListener<T>(IEventListener<T> listener) where T : struct
    {
        if (!_subscribersList.TryGetValue(typeof(T), out List<IEventListener>? subscribers))
        {
            return;
        }

        int index = subscribers.FindLastIndex(known => ReferenceEquals(known, listener));
        if (index >= 0)
        {
            subscribers.RemoveAt(index);
            if (subscribers.Count == 0)
            {
                _subscribersList.Remove(typeof(T));
            }

            // Indexes below a position are still to be called, so a removal there moves the
            // position down. With A, B, C and C running, the position is 2; if C removes A, it
            // becomes 1 and B, now at index 0, comes next. If C removes itself, index 2 is not
            // below 2, and B is still next at index 1. Nested raises over the same list are
            // corrected too.
            for (int i = 0; i < _triggers.Count; i++)
            {
                if (_triggers[i].Subscribers == subscribers && index < _triggers[i].Position)
                {
                    _triggers[i] = (subscribers, _triggers[i].Position - 1);
                }
            }
        }
    }

    public void Trigger<T>(T e) where T : struct
    {
        if (!_subscribersList.TryGetValue(typeof(T), out List<IEventListener>? subscribers))
        {
            return;
        }

        int depth = _triggers.Count;
        // Starting at the count means that a listener added during this raise lands behind the
        // position and waits for a later one.
        _triggers.Add((subscribers, subscribers.Count));
        try
        {
            while (_triggers[depth].Position > 0)
            {
                int position = _triggers[depth].Position - 1;
                // Stored before the call, because a removal inside On compares its index with this
                // position.
                _triggers[depth] = (subscribers, position);
                ((IEventListener<T>)subscribers[position]).On(e);
            }
        }
        finally
        {
            // Nested raises have taken off their own entries by now, so depth is the last index.
            // The finally keeps that true when a listener throws, which also ends the raise for
            // those not yet called.
            _triggers.RemoveAt(depth);
        }
    }

    public bool SubscriptionExists(Type type, IEventListener receiver) =>
        _subscribersList.TryGetValue(type, out List<IEventListener>? subscribers)
        && subscribers.FindLastIndex(known => ReferenceEquals(known, receiver)) >= 0;

    public void AddListener(string eventName, Action callback) =>
        (Handlers(eventName).Handler0 ??= new NoParamHandler(eventName)).AddListener(callback);

    /// <summary>
    /// The explicit type argument is needed: without it the compiler would prefer this very
    /// overload and the call would recurse without end.
    /// </summary>
    public void AddListener(string eventName, Action<object?> callback) => AddListener<object?>(eventName, callback);

    public void AddListener(string eventName, Action<object?, object?> callback) => AddListener<object?, object?>(eventName, callback);

    public void AddListener(string eventName, Action<object?, object?, object?> callback) => AddListener<object?, object?, object?>(eventName, callback);

    public void AddListener(string eventName, Action<object?, object?, object?, object?> callback) => AddListener<object?, object?, object?, object?>(eventName, callback);

    /// <summary>
    /// Only the first listener chooses T. Once an Action&lt;int&gt; has made a
    /// OneParamHandler&lt;int&gt;, an Action&lt;string&gt; for the same name is handed to that
    /// handler and gets none of its own.
    /// </summary>
    public void AddListener<T>(string eventName, Action<T> callback) =>
        (Handlers(eventName).Handler1 ??= new OneParamHandler<T>(eventName)).AddListener(callback);

    public void AddListener<T1, T2>(string eventName, Action<T1, T2> callback) =>
        (Handlers(eventName).Handler2 ??= new TwoParamHandler<T1, T2>(eventName)).AddListener(callback);

    public void AddListener<T1, T2, T3>(string eventName, Action<T1, T2, T3> callback) =>
        (Handlers(eventName).Handler3 ??= new ThreeParamHandler<T1, T2, T3>(eventName)).AddListener(callback);

    public void AddListener<T1, T2, T3, T4>(string eventName, Action<T1, T2, T3, T4> callback) =>
        (Handlers(eventName).Handler4 ??= new FourParamHandler<T1, T2, T3, T4>(eventName)).AddListener(callback);

    public void RemoveListener(string eventName, Action callback) => Find(eventName)?.Handler0?.RemoveListener(callback);

    /// <summary>
    /// The number of arguments alone picks the slot; T1 has no part in the lookup.
    /// </summary>
    public void RemoveListener<T1>(string eventName, Action<T1> callback) => Find(eventName)?.Handler1?.RemoveListener(callback);

    public void RemoveListener<T1, T2>(string eventName, Action<T1, T2> callback) => Find(eventName)?.Handler2?.RemoveListener(callback);

    public void RemoveListener<T1, T2, T3>(string eventName, Action<T1, T2, T3> callback) => Find(eventName)?.Handler3?.RemoveListener(callback);

    public void RemoveListener<T1, T2, T3, T4>(string eventName, Action<T1, T2, T3, T4> callback) => Find(eventName)?.Handler4?.RemoveListener(callback);

    /// <summary>
    /// Drops the listeners of all argument counts at once.
    /// </summary>
    public void RemoveEvent(string eventName) => _handlers.Remove(eventName);

    public void RemoveAll() => _handlers.Clear();

    public void Invoke(string eventName) =>
        Find(eventName)?.Handler0?.Invoke();

    public void Invoke(string eventName, object? param1) => Find(eventName)?.Handler1?.Invoke(param1);

    public void Invoke(string eventName, object? param1, object? param2) => Find(eventName)?.Handler2?.Invoke(param1, param2);

    public void Invoke(string eventName, object? param1, object? param2, object? param3) => Find(eventName)?.Handler3?.Invoke(param1, param2, param3);

    public void Invoke(string eventName, object? param1, object? param2, object? param3, object? param4) => Find(eventName)?.Handler4?.Invoke(param1, param2, param3, param4);

    public void Invoke<T>(string eventName, T param1)
    {
        HandlerBase? handler = Find(eventName)?.Handler1;
        // An exact match of T goes straight to the typed call. Otherwise, as when an int is raised
        // for a handler of object, the value travels boxed through the untyped Invoke.
        if (handler is OneParamHandler<T> typed)
        {
            typed.Call(param1);
        }
        else
        {
            handler?.Invoke((object?)param1);
        }
    }

    public void Invoke<T1, T2>(string eventName, T1 param1, T2 param2)
    {
        HandlerBase? handler = Find(eventName)?.Handler2;
        // Both types must match exactly: raising (int, string) for a handler of (int, object)
        // takes the untyped way.
        if (handler is TwoParamHandler<T1, T2> typed)
        {
            typed.Call(param1, param2);
        }
        else
        {
            handler?.Invoke((object?)param1, (object?)param2);
        }
    }

    public void Invoke<T1, T2, T3>(string eventName, T1 param1, T2 param2, T3 param3)
    {
        HandlerBase? handler = Find(eventName)?.Handler3;
        if (handler is ThreeParamHandler<T1, T2, T3> typed)
        {
            typed.Call(param1, param2, param3);
        }
        else
        {
            handler?.Invoke((object?)param1, (object?)param2, (object?)param3);
        }
    }

    public void Invoke<T1, T2, T3, T4>(string eventName, T1 param1, T2 param2, T3 param3, T4 param4)
    {
        HandlerBase? handler = Find(eventName)?.Handler4;
        if (handler is FourParamHandler<T1, T2, T3, T4> typed)
        {
            typed.Call(param1, param2, param3, param4);
        }
        else
        {
            handler?.Invoke((object?)param1, (object?)param2, (object?)param3, (object?)param4);
        }
    }

    /// <summary>
    /// Delegates are combined without a check for duplicates, so a handler subscribed twice is
    /// called twice.
    /// </summary>
    public void AddListener<TEvent>(Action<TEvent> handler)
    {
        if (!_typeHandlers.TryGetValue(TypeId<TEvent>.stableId, out BuildInEvent? channel))
        {
            _typeHandlers[TypeId<TEvent>.stableId] = channel = new BuildInEvent<TEvent>();
        }

        ((BuildInEvent<TEvent>)channel).Register(handler);
    }

    /// <summary>
    /// Takes off only the last matching subscription; the channel stays even when nobody is left.
    /// </summary>
    public void RemoveListener<TEvent>(Action<TEvent> handler) => Channel<TEvent>()?.UnRegister(handler);

    public void RemoveEvent<TEvent>() => _typeHandlers.Remove(TypeId<TEvent>.stableId);

    /// <summary>
    /// The combined delegate is fixed when the raise starts, so handlers that come or go meanwhile
    /// count from the next one.
    /// </summary>
    public void Invoke<TEvent>(TEvent e) => Channel<TEvent>()?.Trigger(e);

    /// <summary>
    /// The cast relies on a stableId belonging to one event type only.
    /// </summary>
    private BuildInEvent<TEvent>? Channel<TEvent>() =>
        _typeHandlers.TryGetValue(TypeId<TEvent>.stableId, out BuildInEvent? channel) ? (BuildInEvent<TEvent>)channel : null;

    private EventHandlers? Find(string eventName) => _handlers.GetValueOrDefault(eventName);

    private EventHandlers Handlers(string eventName)
    {
        if (!_handlers.TryGetValue(eventName, out EventHandlers? handlers))
        {
            _handlers[eventName] = handlers = new EventHandlers(eventName);
        }

        return handlers;
    }
}
