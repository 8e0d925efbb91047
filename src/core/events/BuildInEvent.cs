namespace Tovan.Core;

/// <summary>The untyped face of an event that is its own type.</summary>
public abstract class BuildInEvent;

/// <summary>The subscribers of an event that is its own type, called in the order in which they came.</summary>
public sealed class BuildInEvent<T> : BuildInEvent
{
    private static readonly Action<T> s_nothing = static _ => { };

    private Action<T> _onEvent = s_nothing;

    public void Register(Action<T> callback) => _onEvent += callback;

    // The do-nothing callback is private to this class, so the list never becomes empty.
    public void UnRegister(Action<T> callback) => _onEvent = (_onEvent - callback)!;

    public void Trigger(T args) => _onEvent(args);
}
