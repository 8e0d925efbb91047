namespace Tovan.Engine;

/// <summary>Keeps objects that are not in use, the last one back is the first one out. It makes no check whether an object comes back twice.</summary>
public sealed class Spares<T>(Func<T> create, Action<T>? onGet = null, Action<T>? onRelease = null, Action<T>? onDestroy = null, int capacity = 10, int maxIdle = 10_000)
    where T : class
{
    private readonly Lock _lock = new();
    private readonly Stack<T> _idle = new(capacity);

    public int CountInactive => _idle.Count;

    public T Get()
    {
        T? item;
        lock (_lock)
        {
            _idle.TryPop(out item);
        }

        item ??= create();
        onGet?.Invoke(item);
        return item;
    }

    /// <summary>Takes an object that comes back when the handle is disposed.</summary>
    public PooledObject<T> Get(out T item) => new(item = Get(), this);

    /// <summary>What does not fit any more is destroyed, after its release hook.</summary>
    public void Release(T item)
    {
        onRelease?.Invoke(item);
        lock (_lock)
        {
            if (_idle.Count < maxIdle)
            {
                _idle.Push(item);
                return;
            }
        }

        onDestroy?.Invoke(item);
    }

    public void Clear()
    {
        T[] all;
        lock (_lock)
        {
            all = [.. _idle];
            _idle.Clear();
        }

        if (onDestroy is not null)
        {
            foreach (T item in all)
            {
                onDestroy(item);
            }
        }
    }
}

/// <summary>An object on loan; disposing gives it back.</summary>
public readonly struct PooledObject<T>(T item, Spares<T> pool) : IDisposable
    where T : class
{
    public void Dispose() => pool.Release(item);
}
