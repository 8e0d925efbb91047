namespace Tovan.Core;

/// <summary>The bus on which modules, views and panels tell each other what happened: by name, by type, or through listener objects.</summary>
/// <remarks>Named events are declared with their arguments in the name tables; the first use that does not fit its declaration is logged.</remarks>
public interface IEventManager
{
    void AddListener<T>(IEventListener<T> listener) where T : struct;

    void RemoveListener<T>(IEventListener<T> listener) where T : struct;

    /// <summary>Calls the listener objects of the type, newest first.</summary>
    void Trigger<T>(T e) where T : struct;

    void AddListener(string eventName, Action callback);

    void AddListener(string eventName, Action<object?> callback);

    void AddListener(string eventName, Action<object?, object?> callback);

    void AddListener(string eventName, Action<object?, object?, object?> callback);

    void AddListener(string eventName, Action<object?, object?, object?, object?> callback);

    void AddListener<T>(string eventName, Action<T> callback);

    void AddListener<T1, T2>(string eventName, Action<T1, T2> callback);

    void AddListener<T1, T2, T3>(string eventName, Action<T1, T2, T3> callback);

    void AddListener<T1, T2, T3, T4>(string eventName, Action<T1, T2, T3, T4> callback);

    void RemoveListener(string eventName, Action callback);

    void RemoveListener<T1>(string eventName, Action<T1> callback);

    void RemoveListener<T1, T2>(string eventName, Action<T1, T2> callback);

    void RemoveListener<T1, T2, T3>(string eventName, Action<T1, T2, T3> callback);

    void RemoveListener<T1, T2, T3, T4>(string eventName, Action<T1, T2, T3, T4> callback);

    /// <summary>Forgets a named event with all its listeners.</summary>
    void RemoveEvent(string eventName);

    /// <summary>Forgets every named event; events by type and listener objects stay.</summary>
    void RemoveAll();

    void Invoke(string eventName);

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

    void RemoveListener<TEvent>(Action<TEvent> handler);

    void RemoveEvent<TEvent>();

    void Invoke<TEvent>(TEvent e);
}
