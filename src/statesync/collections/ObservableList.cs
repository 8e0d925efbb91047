/*
 * Wraps a list so that every change made through it is announced by Changed with the kind, an
 * index and a count. The inner list changes first, so a handler sees the result, and a call that
 * throws on a bad index raises nothing. Handlers run synchronously inside the changing call.
 */
using System.Collections;

namespace Tovan.StateSync;

/// <summary>A list that gives one notice per operation, also when an equal value is written.</summary>
public sealed class ObservableList<T> : IList<T>, IReadOnlyList<T>
{
    private readonly List<T> _items = [];

    /// <summary>What happened, where, and to how many items.</summary>
    public event Action<CollectionChange, int, int>? Changed;

    public int Count => _items.Count;

    public bool IsReadOnly => false;

    public T this[int index]
    {
        get => _items[index];
        set
        {
            _items[index] = value;
            Changed?.Invoke(CollectionChange.Replace, index, 1);
        }
    }

    public void Add(T item)
    {
        _items.Add(item);
        Changed?.Invoke(CollectionChange.Add, _items.Count - 1, 1);
    }

    public void AddRange(IEnumerable<T> items)
    {
        // The old length is where the new items begin: adding 2 items to a list of 3 announces
        // Add, 3, 2. An empty sequence announces nothing.
        int start = _items.Count;
        _items.AddRange(items);
        if (_items.Count > start)
        {
            Changed?.Invoke(CollectionChange.Add, start, _items.Count - start);
        }
    }

    public void Insert(int index, T item)
    {
        _items.Insert(index, item);
        Changed?.Invoke(CollectionChange.Add, index, 1);
    }

    public bool Remove(T item)
    {
        int index = _items.IndexOf(item);
        if (index < 0)
        {
            return false;
        }

        // Only the first equal item goes; RemoveAt raises the notice, so none is raised here.
        RemoveAt(index);
        return true;
    }

    public void RemoveAt(int index)
    {
        _items.RemoveAt(index);
        Changed?.Invoke(CollectionChange.Remove, index, 1);
    }

    /// <summary>The notice names the new place.</summary>
    public void Move(int from, int to)
    {
        // The target index counts in the list after the item was taken out: moving 0 to 2 in a, b,
        // c, d gives b, c, a, d.
        T item = _items[from];
        _items.RemoveAt(from);
        _items.Insert(to, item);
        Changed?.Invoke(CollectionChange.Move, to, 1);
    }

    public void Clear()
    {
        _items.Clear();
        Changed?.Invoke(CollectionChange.Reset, 0, 0);
    }

    public int IndexOf(T item) => _items.IndexOf(item);

    public bool Contains(T item) => _items.Contains(item);

    public void CopyTo(T[] array, int arrayIndex) => _items.CopyTo(array, arrayIndex);

    public List<T>.Enumerator GetEnumerator() => _items.GetEnumerator();

    IEnumerator<T> IEnumerable<T>.GetEnumerator() => _items.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => _items.GetEnumerator();
}
