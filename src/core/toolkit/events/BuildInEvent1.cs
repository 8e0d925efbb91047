namespace SceneToolkit;

/// <summary>Handlers of one argument in the order in which they came. A change counts from the next trigger on.</summary>
public class BuildInEvent<T1> : IEvent
{
    private static readonly Action<T1> s_nothing = static _ => { };

    private Action<T1> _onEvent = s_nothing;

    /// <summary>The command takes the handler off again.</summary>
    public ICommand Regiser(Action<T1> onEvent)
    {
        _onEvent += onEvent;
        return new CommonCommand(() => UnRegister(onEvent));
    }

    public void UnRegister(Action<T1> onEvent) => _onEvent = (_onEvent - onEvent)!;

    public void Trigger(T1 args) => _onEvent(args);
}
