namespace Tovan.Network;

/// <summary>Calls that are due after some seconds of the time it is given, each under a key.</summary>
public sealed class UpdateTimer<TKey, TParam> where TKey : notnull
{
    private readonly Dictionary<TKey, Entry> _timers = [];
    private readonly List<TKey> _due = [];
    private double _now;

    /// <summary>A time below 0 is due at once. A key that is taken keeps its timer.</summary>
    public void InvokeDelay(TKey key, TParam param, float seconds, Action<TParam> callback)
    {
        if (seconds < 0)
        {
            callback(param);
        }
        else if (!_timers.TryAdd(key, new Entry(_now + seconds, param, callback)))
        {
            Kernel.Log.Warning("timer 重复 key {0}", key);
        }
    }

    public bool Contains(TKey key) => _timers.ContainsKey(key);

    public void Remove(TKey key) => _timers.Remove(key);

    /// <summary>Moves the time on and calls nobody yet: timers that are set now run from here.</summary>
    public void Advance(float dt) => _now += dt;

    public void CallDue()
    {
        foreach ((TKey key, Entry timer) in _timers)
        {
            if (timer.DueAt <= _now)
            {
                _due.Add(key);
            }
        }

        // Callbacks add and remove timers, so they run apart from the search.
        foreach (TKey key in _due)
        {
            if (_timers.Remove(key, out Entry timer))
            {
                timer.Callback(timer.Param);
            }
        }

        _due.Clear();
    }

    private readonly record struct Entry(double DueAt, TParam Param, Action<TParam> Callback);
}
