namespace SceneToolkit;

/// <summary>Handlers that answer. All are asked, and the last one's answer counts. Handlers may come and go on any thread.</summary>
public class BuildInResultEvent<T, R> : IEvent
{
    private static readonly Func<T, R> s_nothing = static _ => default!;

    private Func<T, R> _onEvent = s_nothing;

    /// <summary>The command takes the handler off again.</summary>
    public ICommand Register(Func<T, R> onEvent)
    {
        Change(static (old, handler) => old + handler, onEvent);
        return new CommonCommand(() => UnRegister(onEvent));
    }

    public void UnRegister(Func<T, R> onEvent) => Change(static (old, handler) => (old - handler)!, onEvent);

    public R Invoke(T args) => _onEvent(args);

    private void Change(Func<Func<T, R>, Func<T, R>, Func<T, R>> change, Func<T, R> handler)
    {
        Func<T, R> old;
        do
        {
            old = _onEvent;
        }
        while (Interlocked.CompareExchange(ref _onEvent, change(old, handler), old) != old);
    }
}
