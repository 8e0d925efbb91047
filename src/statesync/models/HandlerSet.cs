namespace Tovan.StateSync;

/// <summary>Callbacks, each held once (same object, same method). A call goes over those of its start, so a callback may come or go meanwhile.</summary>
internal sealed class HandlerSet<T>
{
    // Replaced as a whole on change: dispatch, which is far more frequent, then needs no copy.
    private Action<T>[] _handlers = [];

    public void Add(Action<T> handler)
    {
        if (Array.IndexOf(_handlers, handler) < 0)
        {
            _handlers = [.. _handlers, handler];
        }
    }

    public void Remove(Action<T> handler)
    {
        int at = Array.IndexOf(_handlers, handler);
        if (at >= 0)
        {
            _handlers = [.. _handlers[..at], .. _handlers[(at + 1)..]];
        }
    }

    public void Clear() => _handlers = [];

    public void Invoke(T argument)
    {
        foreach (Action<T> handler in _handlers)
        {
            handler(argument);
        }
    }
}
