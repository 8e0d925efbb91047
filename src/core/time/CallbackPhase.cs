using Tovan.Engine;

namespace Tovan.Core;

/// <summary>The callbacks of one phase of the frame. What registers during a walk is called from the next walk on; what is removed is not called any more.</summary>
internal sealed class CallbackPhase<T>
{
    private readonly Dictionary<Action<T>, Entry> _byAction = [];
    private readonly Dictionary<int, Entry> _byId = [];
    private readonly OrderGroups<Action<T>> _groups = new();
    private readonly List<Entry> _waiting = [];
    private int _walks;

    /// <summary>The number of the registration. A callback that is registered already keeps its number and order.</summary>
    public int Register(Action<T> action, int order)
    {
        if (_byAction.TryGetValue(action, out Entry? known))
        {
            return known.Id;
        }

        Entry entry = new(CallbackIds.Next(), action, order);
        _byAction.Add(action, entry);
        _byId.Add(entry.Id, entry);
        if (_walks > 0)
        {
            _waiting.Add(entry);
        }
        else
        {
            Place(entry);
        }

        return entry.Id;
    }

    public void Remove(Action<T>? action)
    {
        if (action is not null && _byAction.TryGetValue(action, out Entry? entry))
        {
            Remove(entry);
        }
    }

    public void Remove(int id)
    {
        if (_byId.TryGetValue(id, out Entry? entry))
        {
            Remove(entry);
        }
    }

    public void Walk(T argument)
    {
        if (_byId.Count == 0)
        {
            return;
        }

        _walks++;
        try
        {
            for (int i = _groups.Count - 1; i >= 0; i--)
            {
                OrderGroup<Action<T>> group = _groups[i];
                for (int slot = 0; slot < group.Count; slot++)
                {
                    // Each on its own: one module that fails every frame must not take the network or the match with it.
                    try
                    {
                        group.Items[slot]?.Invoke(argument);
                    }
                    catch (Exception error)
                    {
                        Log.Exception(error);
                    }
                }
            }
        }
        finally
        {
            _walks--;
            PlaceWaiting();
        }
    }

    private void Remove(Entry entry)
    {
        _byAction.Remove(entry.Action);
        _byId.Remove(entry.Id);
        if (entry.Group is null)
        {
            _waiting.Remove(entry);
        }
        else
        {
            entry.Group.Free(entry.Slot);
        }
    }

    private void PlaceWaiting()
    {
        if (_walks > 0 || _waiting.Count == 0)
        {
            return;
        }

        foreach (Entry entry in _waiting)
        {
            Place(entry);
        }

        _waiting.Clear();
    }

    private void Place(Entry entry)
    {
        entry.Group = _groups.Of(entry.Order);
        entry.Slot = entry.Group.Take(entry.Action);
    }

    /// <summary>A registration and where it sits.</summary>
    private sealed class Entry(int id, Action<T> action, int order)
    {
        public readonly int Id = id;
        public readonly Action<T> Action = action;
        public readonly int Order = order;
        public OrderGroup<Action<T>>? Group;
        public int Slot;
    }
}
