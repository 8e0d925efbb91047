/*
 * Keeps the callbacks of one event and lets Invoke call them in turn through a walk over the list;
 * a callback that throws ends the round, yet the walk is still disposed.
 */
namespace Tovan.Core;

/// <summary>Listeners of an event without arguments.</summary>
internal sealed class NoParamHandler(string eventName) : HandlerBase(eventName)
{
    private readonly ListenerList<Action> _listeners = new();

    public override void AddListener(object? listener) => _listeners.Add(listener);

    public override void RemoveListener(object? listener) => _listeners.Remove(listener);

    public override void Invoke()
    {
        using ListenerList<Action>.Walk walk = _listeners.Begin();
        while (walk.Next(out Action? callback))
        {
            callback();
        }
    }
}
