namespace SceneToolkit;

/// <summary>One event object for each event class.</summary>
public class EventRepository
{
    private readonly Dictionary<Type, IEvent> _typeEvents = [];

    public void Add<T>() where T : class, IEvent, new() => _typeEvents.Add(typeof(T), new T());

    public T? Get<T>() where T : class, IEvent => _typeEvents.GetValueOrDefault(typeof(T)) as T;

    public T GetOrAdd<T>() where T : class, IEvent, new()
    {
        if (Get<T>() is { } known)
        {
            return known;
        }

        Add<T>();
        return Get<T>()!;
    }
}
