using System.Collections;
using System.Diagnostics.CodeAnalysis;
using Tovan.Engine;

namespace SceneToolkit;

/// <summary>A map that content can store: a list of pairs in the order in which they came, with an index that is made when it is first needed.</summary>
public class SerializableDictionary<TKey, TValue> : IDictionary<TKey, TValue>, IContentFilled
    where TKey : notnull
{
    /// <summary>All that is stored. Whoever fills it directly calls <see cref="OnFilled"/> afterwards.</summary>
    public List<SerializableKeyValuePair> list = [];

    private Dictionary<TKey, int>? _keyPositions;

    public SerializableDictionary()
    {
    }

    public SerializableDictionary(IDictionary<TKey, TValue> dictionary)
    {
        if (dictionary is null)
        {
            throw new ArgumentException("The passed dictionary is null.");
        }

        foreach ((TKey key, TValue value) in dictionary)
        {
            Add(key, value);
        }
    }

    public int Count => list.Count;

    public bool IsReadOnly => false;

    /// <summary>A copy.</summary>
    public ICollection<TKey> Keys => list.ConvertAll(static pair => pair.key).ToArray();

    /// <summary>A copy.</summary>
    public ICollection<TValue> Values => list.ConvertAll(static pair => pair.value).ToArray();

    private Dictionary<TKey, int> KeyPositions => _keyPositions ??= MakeKeyPositions();

    /// <summary>Setting a key that is there moves it to the end.</summary>
    public TValue this[TKey key]
    {
        get => list[KeyPositions[key]].value;
        set
        {
            Remove(key);
            Add(key, value);
        }
    }

    public bool ContainsKey(TKey key) => KeyPositions.ContainsKey(key);

    public void Add(TKey key, TValue value)
    {
        if (!KeyPositions.TryAdd(key, Count))
        {
            throw new ArgumentException("An element with the same key already exists in the dictionary.");
        }

        list.Add(new SerializableKeyValuePair(key, value));
    }

    public bool Remove(TKey key)
    {
        if (!KeyPositions.Remove(key, out int position))
        {
            return false;
        }

        list.RemoveAt(position);
        for (int i = position; i < Count; i++)
        {
            KeyPositions[list[i].key] = i;
        }

        return true;
    }

    public bool TryGetValue(TKey key, [MaybeNullWhen(false)] out TValue value)
    {
        bool isThere = KeyPositions.TryGetValue(key, out int position);
        value = isThere ? list[position].value : default;
        return isThere;
    }

    public void Add(KeyValuePair<TKey, TValue> item) => Add(item.Key, item.Value);

    public void Clear()
    {
        list.Clear();
        _keyPositions = null;
    }

    /// <summary>Looks at the key only.</summary>
    public bool Contains(KeyValuePair<TKey, TValue> item) => ContainsKey(item.Key);

    public void CopyTo(KeyValuePair<TKey, TValue>[] array, int arrayIndex)
    {
        if (array.Length - arrayIndex < Count)
        {
            throw new ArgumentException("arrayIndex");
        }

        foreach (KeyValuePair<TKey, TValue> pair in this)
        {
            array[arrayIndex++] = pair;
        }
    }

    /// <summary>Looks at the key only.</summary>
    public bool Remove(KeyValuePair<TKey, TValue> item) => Remove(item.Key);

    public IEnumerator<KeyValuePair<TKey, TValue>> GetEnumerator()
    {
        foreach (SerializableKeyValuePair pair in list)
        {
            yield return new KeyValuePair<TKey, TValue>(pair.key, pair.value);
        }
    }

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    /// <summary>The list was read anew, so the index no longer holds.</summary>
    public void OnFilled() => _keyPositions = null;

    /// <summary>Of two equal keys in a stored list, the later one is found.</summary>
    private Dictionary<TKey, int> MakeKeyPositions()
    {
        Dictionary<TKey, int> positions = new(Count);
        for (int i = 0; i < Count; i++)
        {
            positions[list[i].key] = i;
        }

        return positions;
    }

    /// <summary>One stored entry.</summary>
    public struct SerializableKeyValuePair(TKey key, TValue value)
    {
        public TKey key = key;
        public TValue value = value;

        public void SetValue(TValue value) => this.value = value;
    }
}
