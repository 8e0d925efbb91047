using Tovan.Engine;

namespace QaviFramework;

/// <summary>A map that content can store: as a list of pairs while it lies in a file, as a map afterwards.</summary>
public class SerializableDictionary<TKey, TValue> : Dictionary<TKey, TValue>, IContentFilled
    where TKey : notnull
{
    /// <summary>Only while it is stored or read.</summary>
    public KeyValuePair[]? data { get; set; }

    /// <summary>Lays the pairs out to be stored.</summary>
    public void OnStoring() => data = [.. this.Select(static pair => new KeyValuePair(pair.Key, pair.Value))];

    /// <exception cref="ArgumentException">A key comes twice.</exception>
    public void OnFilled()
    {
        if (data is null)
        {
            return;
        }

        Clear();
        foreach (KeyValuePair pair in data)
        {
            Add(pair.Key, pair.Value);
        }

        data = null;
    }

    /// <summary>One stored entry.</summary>
    public struct KeyValuePair(TKey k, TValue v)
    {
        public TKey Key = k;
        public TValue Value = v;
    }
}
