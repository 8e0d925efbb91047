namespace Tovan.Core;

/// <summary>The callbacks of one named event. It may change while it is being called: nobody is skipped, and who joins is called in the same raise.</summary>
internal sealed class ListenerList<TCallback> where TCallback : Delegate
{
    private readonly List<TCallback> _listeners = [];

    // One position for each raise under way; raises nest when a callback raises the same event again.
    private readonly List<int> _positions = [];

    public void Add(object? listener)
    {
        if (listener is not null && Fitting(listener) is var callback && !_listeners.Contains(callback))
        {
            _listeners.Add(callback);
        }
    }

    public void Remove(object? listener)
    {
        int index = listener is null ? -1 : _listeners.IndexOf(Fitting(listener));
        if (index < 0)
        {
            return;
        }

        _listeners.RemoveAt(index);
        for (int i = 0; i < _positions.Count; i++)
        {
            if (index < _positions[i])
            {
                _positions[i]--;
            }
        }
    }

    public Walk Begin() => new(this);

    /// <summary>A callback may take base types of the declared classes, but no other type.</summary>
    private static TCallback Fitting(object listener) =>
        listener as TCallback ?? throw new InvalidCastException($"A callback {listener.GetType()} cannot take what {typeof(TCallback)} is given.");

    /// <summary>One raise of the event.</summary>
    public readonly ref struct Walk
    {
        private readonly ListenerList<TCallback> _list;
        private readonly int _depth;

        public Walk(ListenerList<TCallback> list)
        {
            _list = list;
            _depth = list._positions.Count;
            list._positions.Add(0);
        }

        public bool Next([System.Diagnostics.CodeAnalysis.NotNullWhen(true)] out TCallback? callback)
        {
            int position = _list._positions[_depth];
            if (position >= _list._listeners.Count)
            {
                callback = null;
                return false;
            }

            _list._positions[_depth] = position + 1;
            callback = _list._listeners[position];
            return true;
        }

        public void Dispose() => _list._positions.RemoveAt(_depth);
    }
}
