namespace Tovan.Vantorra.Car;

/// <summary>A map of a car's settings that can be stored as two lists, one of keys and one of values.</summary>
/// <remarks>Unlike its namesake of the scene toolkit it is the map itself; the lists only mirror it while it is stored or loaded.</remarks>
public class SerializableDictionary<TKey, TValue> : Dictionary<TKey, TValue> where TKey : notnull
{
    public readonly List<TKey> _keys = [];
    public readonly List<TValue> _values = [];

    /// <summary>Fills the lists for whoever is about to store the owner.</summary>
    public void OnBeforeSerialize()
    {
        _keys.Clear();
        _values.Clear();
        _keys.AddRange(Keys);
        _values.AddRange(Values);
    }

    /// <summary>Rebuilds the map once the lists are filled. Entries without a partner are ignored.</summary>
    /// <exception cref="ArgumentException">A key is stored twice; what came before it is kept.</exception>
    public void OnAfterDeserialize()
    {
        Clear();
        foreach ((TKey key, TValue value) in _keys.Zip(_values))
        {
            Add(key, value);
        }
    }
}
