/*
 * Calls the listeners of an event that carries one T: Invoke takes the value as an object and has
 * Read turn it into a T for Call, which walks the list.
 */
namespace Tovan.Core;

/// <summary>Listeners of an event with one argument.</summary>
internal sealed class OneParamHandler<T>(string eventName) : HandlerBase(eventName)
{
    private readonly ListenerList<Action<T>> _listeners = new();

    public override void AddListener(object? listener) => _listeners.Add(listener);

    public override void RemoveListener(object? listener) => _listeners.Remove(listener);

    public override void Invoke(object? param1)
    {
        // When Read returns false, the round is dropped and no listener runs.
        if (Read(param1, "param", out T typed1))
        {
            Call(typed1);
        }
    }

    /// <summary>The typed road: no argument is boxed.</summary>
    public void Call(T param1)
    {
        using ListenerList<Action<T>>.Walk walk = _listeners.Begin();
        while (walk.Next(out Action<T>? callback))
        {
            callback(param1);
        }
    }
}
