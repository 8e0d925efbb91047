namespace Tovan.Engine;

/// <summary>The running components that want one kind of callback, by order number, then creation. May change while it runs.</summary>
internal sealed class CallbackList(Func<ComponentClass, int> orderOf, Action<Component> call)
{
    private readonly List<Component?> _items = [];
    private readonly List<Component> _added = [];
    private int _runDepth;
    private int _holes;

    public void Add(Component component)
    {
        if (_runDepth > 0)
        {
            _added.Add(component);
        }
        else
        {
            Insert(component);
        }
    }

    public void Remove(Component component)
    {
        for (int i = 0; i < _added.Count; i++)
        {
            if (ReferenceEquals(_added[i], component))
            {
                _added.RemoveAt(i);
                return;
            }
        }

        int at = Search(component);
        if (at < 0)
        {
            return;
        }

        if (_runDepth > 0)
        {
            _items[at] = null;
            _holes++;
        }
        else
        {
            _items.RemoveAt(at);
        }
    }

    public void Run()
    {
        _runDepth++;
        int count = _items.Count;
        for (int i = 0; i < count; i++)
        {
            if (_items[i] is not { } component)
            {
                continue;
            }

            // SPEED: no closure and one try per call; this runs for every component every frame.
            try
            {
                call(component);
            }
            catch (Exception error)
            {
                Log.Exception(error, component);
            }
        }

        _runDepth--;
        if (_runDepth > 0)
        {
            return;
        }

        if (_holes > 0)
        {
            _items.RemoveAll(static c => c is null);
            _holes = 0;
        }

        if (_added.Count > 0)
        {
            foreach (Component component in _added)
            {
                Insert(component);
            }

            _added.Clear();
        }
    }

    public void Clear()
    {
        _items.Clear();
        _added.Clear();
        _holes = 0;
        _runDepth = 0;
    }

    private void Insert(Component component)
    {
        int low = 0;
        int high = _items.Count;
        while (low < high)
        {
            int middle = (low + high) / 2;
            if (Compare(_items[middle]!, component) < 0)
            {
                low = middle + 1;
            }
            else
            {
                high = middle;
            }
        }

        _items.Insert(low, component);
    }

    private int Search(Component component)
    {
        if (_holes > 0)
        {
            return _items.FindIndex(c => ReferenceEquals(c, component));
        }

        int low = 0;
        int high = _items.Count - 1;
        while (low <= high)
        {
            int middle = (low + high) / 2;
            int compared = Compare(_items[middle]!, component);
            if (compared == 0)
            {
                return middle;
            }

            if (compared < 0)
            {
                low = middle + 1;
            }
            else
            {
                high = middle - 1;
            }
        }

        return -1;
    }

    private int Compare(Component a, Component b)
    {
        int byOrder = orderOf(a.Class).CompareTo(orderOf(b.Class));
        return byOrder != 0 ? byOrder : a.CreationNumber.CompareTo(b.CreationNumber);
    }
}
