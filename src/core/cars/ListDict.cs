using Tovan.Engine;

namespace Tovan.Vantorra.Car;

/// <summary>A map in a car's content that tells its author what is missing.</summary>
[ContentRecord]
public sealed class ListDict<TKey, TValue> where TKey : notnull
{
    public SerializableDictionary<TKey, TValue> Dict = [];

    /// <summary>False, with a hint in the log, when the key or its object is missing.</summary>
    public bool GetModule(TKey key, out TValue? value)
    {
        if (!Dict.TryGetValue(key, out value))
        {
            Log.Info($"{key}不存在,请检查需要改变的对象中有没有{key}");
            return false;
        }

        // A destroyed object is as good as none.
        if (value is null or EngineObject { IsDestroyed: true })
        {
            value = default;
            Log.Info($"{key}对应的对象为空,请检查{key}需要改变的对象是否挂载");
            return false;
        }

        return true;
    }

    public TValue? GetModule(TKey key) => GetModule(key, out TValue? value) ? value : default;

    public bool ContainsKey(TKey key) => Dict.ContainsKey(key);

    /// <summary>The first entry with this value.</summary>
    public KeyValuePair<TKey, TValue>? ContainsValue(TValue value)
    {
        foreach (KeyValuePair<TKey, TValue> entry in Dict)
        {
            if (EqualityComparer<TValue>.Default.Equals(entry.Value, value))
            {
                return entry;
            }
        }

        return null;
    }

    /// <summary>Replaces the value in its place, or adds it at the end.</summary>
    public void SetModule(TKey key, TValue value) => Dict[key] = value;
}
