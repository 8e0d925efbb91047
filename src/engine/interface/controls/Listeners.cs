namespace Tovan.Engine.Interface;

/// <summary>Who wants to hear of something. Listeners come and go by identity, also inside their own call.</summary>
public sealed class Listeners
{
    // Replaced as a whole on each change, so that a running call keeps its own list.
    private Action[] _all = [];

    public int Count => _all.Length;

    public void Add(Action listener) => _all = [.. _all, listener];

    public void Remove(Action listener)
    {
        int at = Array.LastIndexOf(_all, listener);
        if (at >= 0)
        {
            _all = [.. _all[..at], .. _all[(at + 1)..]];
        }
    }

    public void Clear() => _all = [];

    public void Invoke()
    {
        foreach (Action listener in _all)
        {
            // One that an earlier listener has just removed must stay silent.
            if (Array.IndexOf(_all, listener) >= 0)
            {
                Guard.Run(listener);
            }
        }
    }
}

/// <summary><see cref="Listeners"/> that are told a value.</summary>
public sealed class Listeners<T>
{
    private Action<T>[] _all = [];

    public int Count => _all.Length;

    public void Add(Action<T> listener) => _all = [.. _all, listener];

    public void Remove(Action<T> listener)
    {
        int at = Array.LastIndexOf(_all, listener);
        if (at >= 0)
        {
            _all = [.. _all[..at], .. _all[(at + 1)..]];
        }
    }

    public void Clear() => _all = [];

    public void Invoke(T value)
    {
        foreach (Action<T> listener in _all)
        {
            if (Array.IndexOf(_all, listener) < 0)
            {
                continue;
            }

            try
            {
                listener(value);
            }
            catch (Exception error)
            {
                Log.Exception(error);
            }
        }
    }
}
