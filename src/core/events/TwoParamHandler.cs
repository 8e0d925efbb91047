/*
 * Calls the listeners of an event that carries a T1 and a T2: Invoke converts both from objects
 * with Read, and Call hands the typed pair to one callback after another.
 */
namespace Tovan.Core;

/// <summary>Listeners of an event with two arguments.</summary>
internal sealed class TwoParamHandler<T1, T2>(string eventName) : HandlerBase(eventName)
{
    private readonly ListenerList<Action<T1, T2>> _listeners = new();

    public override void AddListener(object? listener) => _listeners.Add(listener);

    public override void RemoveListener(object? listener) => _listeners.Remove(listener);

    public override void Invoke(object? param1, object? param2)
    {
        // Both conversions must succeed; if the first fails, the second is not tried and no
        // listener runs.
        if (Read(param1, "param1", out T1 typed1)
            && Read(param2, "param2", out T2 typed2))
        {
            Call(typed1, typed2);
        }
    }

    /// <summary>The typed road: no argument is boxed.</summary>
    public void Call(T1 param1, T2 param2)
    {
        using ListenerList<Action<T1, T2>>.Walk walk = _listeners.Begin();
        while (walk.Next(out Action<T1, T2>? callback))
        {
            callback(param1, param2);
        }
    }
}
