namespace SceneToolkit;

/// <summary>Handlers of no argument in the order in which they came. A change counts from the next trigger on.</summary>
public class BuildInEvent : IEvent
{
    private static readonly Action s_nothing = static () => { };

    private Action _onEvent = s_nothing;

    /// <summary>The command takes the handler off again.</summary>
    public ICommand Register(Action onEvent)
    {
        _onEvent += onEvent;
        return new CommonCommand(() => Unregister(onEvent));
    }

    public void Unregister(Action onEvent) => _onEvent = (_onEvent - onEvent)!;

    public void Trigger() => _onEvent();
}
