/*
 * Calls the listeners of an event that carries three values: Invoke takes them as objects and
 * converts them with Read, then Call, also open to callers with typed values, walks the list.
 */
namespace Tovan.Core;

/// <summary>Listeners of an event with three arguments.</summary>
internal sealed class ThreeParamHandler<T1, T2, T3>(string eventName) : HandlerBase(eventName)
{
    private readonly ListenerList<Action<T1, T2, T3>> _listeners = new();

    public override void AddListener(object? listener) => _listeners.Add(listener);

    public override void RemoveListener(object? listener) => _listeners.Remove(listener);

    public override void Invoke(object? param1, object? param2, object? param3)
    {
        // Converts from left to right and stops at the first failure, so listeners get all three
        // values or are not called.
        if (Read(param1, "param1", out T1 typed1)
            && Read(param2, "param2", out T2 typed2)
            && Read(param3, "param3", out T3 typed3))
        {
            Call(typed1, typed2, typed3);
        }
    }

    /// <summary>The typed road: no argument is boxed.</summary>
    public void Call(T1 param1, T2 param2, T3 param3)
    {
        using ListenerList<Action<T1, T2, T3>>.Walk walk = _listeners.Begin();
        while (walk.Next(out Action<T1, T2, T3>? callback))
        {
            callback(param1, param2, param3);
        }
    }
}
