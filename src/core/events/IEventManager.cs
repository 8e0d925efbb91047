/*
 * Declares three ways to pass events: under a name, under the event's own type, and to listener
 * objects. The overloads that take a GameEvent key have bodies here, which pass the key's Name and
 * type arguments to the text forms, so an implementer writes only the latter. Since such bodies
 * are not members of the implementing class, keys must be used through this interface. The closing
 * overloads turn a raise that forgets its arguments into a compile error.
 */
namespace Tovan.Core;

/// <summary>The bus on which modules, views and panels tell each other what happened: by name, by type, or through listener objects.</summary>
/// <remarks>Named events are declared as <see cref="GameEvent"/> keys. By text one reaches the same listeners, only that no compiler watches.</remarks>
public interface IEventManager
{
    /// <summary>
    /// A constant because attribute arguments must be one; the exceptions below reuse the text.
    /// </summary>
    private const string ArgumentsMissing = "This event carries arguments.";

    void AddListener<T>(IEventListener<T> listener) where T : struct;

    void RemoveListener<T>(IEventListener<T> listener) where T : struct;

    /// <summary>Calls the listener objects of the type, newest first.</summary>
    void Trigger<T>(T e) where T : struct;

    void AddListener(string eventName, Action callback);

    /// <summary>
    /// A lambda with untyped parameters gives no T to infer and so lands on this form, while a
    /// delegate typed Action&lt;int&gt; picks the generic one.
    /// </summary>
    void AddListener(string eventName, Action<object?> callback);

    void AddListener(string eventName, Action<object?, object?> callback);

    void AddListener(string eventName, Action<object?, object?, object?> callback);

    void AddListener(string eventName, Action<object?, object?, object?, object?> callback);

    void AddListener<T>(string eventName, Action<T> callback);

    void AddListener<T1, T2>(string eventName, Action<T1, T2> callback);

    void AddListener<T1, T2, T3>(string eventName, Action<T1, T2, T3> callback);

    void AddListener<T1, T2, T3, T4>(string eventName, Action<T1, T2, T3, T4> callback);

    void RemoveListener(string eventName, Action callback);

    /// <summary>
    /// Give the same number of arguments as when subscribing: listeners of one name are kept apart
    /// by that number.
    /// </summary>
    void RemoveListener<T1>(string eventName, Action<T1> callback);

    void RemoveListener<T1, T2>(string eventName, Action<T1, T2> callback);

    void RemoveListener<T1, T2, T3>(string eventName, Action<T1, T2, T3> callback);

    void RemoveListener<T1, T2, T3, T4>(string eventName, Action<T1, T2, T3, T4> callback);

    /// <summary>Forgets a named event with all its listeners.</summary>
    void RemoveEvent(string eventName);

    /// <summary>Forgets every named event; events by type and listener objects stay.</summary>
    void RemoveAll();

    /// <summary>
    /// A lone string is taken as a name, because the compiler prefers this form to the generic
    /// raise by type.
    /// </summary>
    void Invoke(string eventName);

    /// <summary>
    /// Chosen for a literal null, which gives no T to infer, and for arguments already typed as
    /// object. An int or a string picks the generic form.
    /// </summary>
    void Invoke(string eventName, object? param1);

    void Invoke(string eventName, object? param1, object? param2);

    void Invoke(string eventName, object? param1, object? param2, object? param3);

    void Invoke(string eventName, object? param1, object? param2, object? param3, object? param4);

    void Invoke<T>(string eventName, T param1);

    void Invoke<T1, T2>(string eventName, T1 param1, T2 param2);

    void Invoke<T1, T2, T3>(string eventName, T1 param1, T2 param2, T3 param3);

    void Invoke<T1, T2, T3, T4>(string eventName, T1 param1, T2 param2, T3 param3, T4 param4);

    /// <summary>Subscribes to the event that is its own type.</summary>
    void AddListener<TEvent>(Action<TEvent> handler);

    /// <summary>
    /// The callback is matched by method and target, so an equal delegate made anew will do.
    /// </summary>
    void RemoveListener<TEvent>(Action<TEvent> handler);

    void RemoveEvent<TEvent>();

    /// <summary>
    /// The compile-time type picks the listeners: an event passed as its base type reaches those of
    /// the base type.
    /// </summary>
    void Invoke<TEvent>(TEvent e);

    /// <summary>
    /// Only the name goes on, so two keys with equal names mean the same event, and a raise by text
    /// reaches listeners added by key.
    /// </summary>
    void AddListener(GameEvent news, Action callback) => AddListener(news.Name, callback);

    void AddListener<T>(GameEvent<T> news, Action<T> callback) => AddListener<T>(news.Name, callback);

    void AddListener<T1, T2>(GameEvent<T1, T2> news, Action<T1, T2> callback) => AddListener<T1, T2>(news.Name, callback);

    void AddListener<T1, T2, T3>(GameEvent<T1, T2, T3> news, Action<T1, T2, T3> callback) => AddListener<T1, T2, T3>(news.Name, callback);

    void AddListener<T1, T2, T3, T4>(GameEvent<T1, T2, T3, T4> news, Action<T1, T2, T3, T4> callback) => AddListener<T1, T2, T3, T4>(news.Name, callback);

    void RemoveListener(GameEvent news, Action callback) => RemoveListener(news.Name, callback);

    void RemoveListener<T>(GameEvent<T> news, Action<T> callback) => RemoveListener<T>(news.Name, callback);

    void RemoveListener<T1, T2>(GameEvent<T1, T2> news, Action<T1, T2> callback) => RemoveListener<T1, T2>(news.Name, callback);

    void RemoveListener<T1, T2, T3>(GameEvent<T1, T2, T3> news, Action<T1, T2, T3> callback) => RemoveListener<T1, T2, T3>(news.Name, callback);

    void RemoveListener<T1, T2, T3, T4>(GameEvent<T1, T2, T3, T4> news, Action<T1, T2, T3, T4> callback) => RemoveListener<T1, T2, T3, T4>(news.Name, callback);

    /// <summary>
    /// Called on a variable of the implementing class, the same expression would instead bind to
    /// the raise by type, with the key itself as the event.
    /// </summary>
    void Invoke(GameEvent news) => Invoke(news.Name);

    void Invoke<T>(GameEvent<T> news, T param1) => Invoke<T>(news.Name, param1);

    void Invoke<T1, T2>(GameEvent<T1, T2> news, T1 param1, T2 param2) => Invoke<T1, T2>(news.Name, param1, param2);

    void Invoke<T1, T2, T3>(GameEvent<T1, T2, T3> news, T1 param1, T2 param2, T3 param3) => Invoke<T1, T2, T3>(news.Name, param1, param2, param3);

    void Invoke<T1, T2, T3, T4>(GameEvent<T1, T2, T3, T4> news, T1 param1, T2 param2, T3 param3, T4 param4) => Invoke<T1, T2, T3, T4>(news.Name, param1, param2, param3, param4);

    // Without these, a key alone would pass for an event that is its own type.
    [Obsolete(ArgumentsMissing, error: true)]
    void Invoke<T>(GameEvent<T> news) => throw new NotSupportedException(ArgumentsMissing);

    /// <summary>
    /// A key type is more specific than a bare TEvent, so overload resolution picks this method and
    /// the attribute stops the build. The exception remains for calls made without that check, such
    /// as through reflection.
    /// </summary>
    [Obsolete(ArgumentsMissing, error: true)]
    void Invoke<T1, T2>(GameEvent<T1, T2> news) => throw new NotSupportedException(ArgumentsMissing);

    [Obsolete(ArgumentsMissing, error: true)]
    void Invoke<T1, T2, T3>(GameEvent<T1, T2, T3> news) => throw new NotSupportedException(ArgumentsMissing);

    [Obsolete(ArgumentsMissing, error: true)]
    void Invoke<T1, T2, T3, T4>(GameEvent<T1, T2, T3, T4> news) => throw new NotSupportedException(ArgumentsMissing);
}
