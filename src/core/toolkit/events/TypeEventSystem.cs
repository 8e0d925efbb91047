namespace SceneToolkit;

/// <summary>Sends values to whoever listens to their type, and asks for results. Each instance is a world of its own.</summary>
public class TypeEventSystem
{
    private readonly EventRepository _repository = new();

    public static TypeEventSystem Global { get; } = new();

    public ICommand Listen<T>(Action<T> onEvent) => _repository.GetOrAdd<BuildInEvent<T>>().Regiser(onEvent);

    public void UnListen<T>(Action<T> onEvent) => _repository.Get<BuildInEvent<T>>()?.UnRegister(onEvent);

    public void Send<T>(T args) => _repository.Get<BuildInEvent<T>>()?.Trigger(args);

    /// <summary>Makes the value only when somebody listens.</summary>
    public void Send<T>() where T : new() => _repository.Get<BuildInEvent<T>>()?.Trigger(new T());

    public ICommand Listen<T, R>(Func<T, R> onEvent) => _repository.GetOrAdd<BuildInResultEvent<T, R>>().Register(onEvent);

    public void UnListen<T, R>(Func<T, R> onEvent) => _repository.Get<BuildInResultEvent<T, R>>()?.UnRegister(onEvent);

    /// <summary>The answer of the last listener; the default when there is none.</summary>
    public R? SendWithResult<T, R>(T args) => _repository.Get<BuildInResultEvent<T, R>>() is { } known ? known.Invoke(args) : default;
}
