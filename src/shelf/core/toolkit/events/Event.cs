namespace SceneToolkit;

/// <summary>The base of events with a class of their own.</summary>
public abstract class Event<T> : IEvent
{
    private readonly BuildInEvent<T> _onEvent = new();

    /// <summary>The command takes the handler off again.</summary>
    public ICommand Register(Action<T> onEvent) => _onEvent.Regiser(onEvent);

    public void Unregister(Action<T> onEvent) => _onEvent.UnRegister(onEvent);

    public void Trigger(T args) => _onEvent.Trigger(args);
}
