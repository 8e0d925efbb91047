namespace SceneToolkit;

/// <summary>Handlers of five arguments in the order in which they came. A change counts from the next trigger on.</summary>
public class BuildInEvent<T1, T2, T3, T4, T5> : IEvent
{
    private static readonly Action<T1, T2, T3, T4, T5> s_nothing = static (_, _, _, _, _) => { };

    private Action<T1, T2, T3, T4, T5> _onEvent = s_nothing;

    /// <summary>The command takes the handler off again.</summary>
    public ICommand Register(Action<T1, T2, T3, T4, T5> onEvent)
    {
        _onEvent += onEvent;
        return new CommonCommand(() => UnRegister(onEvent));
    }

    public void UnRegister(Action<T1, T2, T3, T4, T5> onEvent) => _onEvent = (_onEvent - onEvent)!;

    public void Trigger(T1 args1, T2 args2, T3 args3, T4 args4, T5 args5) => _onEvent(args1, args2, args3, args4, args5);
}
