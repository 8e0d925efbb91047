/*
 * Wraps a dictionary so that every change made through it is announced by Changed. A write goes to
 * the inner map first and raises the event afterwards, so a handler that reads the map finds the
 * new content. Handlers run synchronously inside the writing call. Reads and enumeration go
 * straight to the inner map and raise nothing.
 */
using System.Collections;
using System.Diagnostics.CodeAnalysis;

namespace Tovan.StateSync;

/// <summary>A map that gives one notice per operation, also when an equal value is written.</summary>
public sealed class ObservableDictionary<K, T> : IDictionary<K, T>, IReadOnlyDictionary<K, T> where K : notnull
{
    private readonly Dictionary<K, T> _items = [];

    /// <summary>What happened, and to which key; the key of a reset means nothing.</summary>
    public event Action<CollectionChange, K>? Changed;

    public int Count => _items.Count;

    public bool IsReadOnly => false;

    public Dictionary<K, T>.KeyCollection Keys => _items.Keys;

    public Dictionary<K, T>.ValueCollection Values => _items.Values;

    ICollection<K> IDictionary<K, T>.Keys => _items.Keys;

    ICollection<T> IDictionary<K, T>.Values => _items.Values;

    IEnumerable<K> IReadOnlyDictionary<K, T>.Keys => _items.Keys;

    IEnumerable<T> IReadOnlyDictionary<K, T>.Values => _items.Values;

    public T this[K key]
    {
        get => _items[key];
        set
        {
            // Decided before the write, because afterwards the key is present either way: writing
            // key 7 twice gives Add, then Replace.
            CollectionChange change = _items.ContainsKey(key) ? CollectionChange.Replace : CollectionChange.Add;
            _items[key] = value;
            Changed?.Invoke(change, key);
        }
    }

    public void Add(K key, T value)
    {
        // Throws when the key is taken, so a refused add raises no notice.
        _items.Add(key, value);
        Changed?.Invoke(CollectionChange.Add, key);
    }

    public bool Remove(K key)
    {
        if (!_items.Remove(key))
        {
            return false;
        }

        Changed?.Invoke(CollectionChange.Remove, key);
        return true;
    }

    public void Clear()
    {
        _items.Clear();
        // Raised even if the map was empty already; the default key is null for reference types.
        Changed?.Invoke(CollectionChange.Reset, default!);
    }

    public bool ContainsKey(K key) => _items.ContainsKey(key);

    public bool TryGetValue(K key, [MaybeNullWhen(false)] out T value) => _items.TryGetValue(key, out value);

    public Dictionary<K, T>.Enumerator GetEnumerator() => _items.GetEnumerator();

    void ICollection<KeyValuePair<K, T>>.Add(KeyValuePair<K, T> item) => Add(item.Key, item.Value);

    bool ICollection<KeyValuePair<K, T>>.Contains(KeyValuePair<K, T> item) => ((ICollection<KeyValuePair<K, T>>)_items).Contains(item);

    void ICollection<KeyValuePair<K, T>>.CopyTo(KeyValuePair<K, T>[] array, int arrayIndex) =>
        ((ICollection<KeyValuePair<K, T>>)_items).CopyTo(array, arrayIndex);

    /// <summary>
    /// Removes only when key and value both match, then goes through the public Remove so that the
    /// notice is raised.
    /// </summary>
    bool ICollection<KeyValuePair<K, T>>.Remove(KeyValuePair<K, T> item) =>
        ((ICollection<KeyValuePair<K, T>>)this).Contains(item) && Remove(item.Key);

    IEnumerator<KeyValuePair<K, T>> IEnumerable<KeyValuePair<K, T>>.GetEnumerator() => _items.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => _items.GetEnumerator();
}
