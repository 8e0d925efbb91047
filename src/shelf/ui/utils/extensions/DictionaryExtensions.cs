namespace QaviFramework;

/// <summary>Removes from maps by a test.</summary>
public static class DictionaryExtensions
{
    /// <param name="dic">Loses what passes.</param>
    /// <param name="filter">Must not change the map.</param>
    public static void RemoveAll<TKey, TValue>(this Dictionary<TKey, TValue> dic, Func<TKey, TValue, bool> filter)
        where TKey : notnull
    {
        foreach ((TKey key, TValue value) in dic)
        {
            if (filter(key, value))
            {
                // Removing does not end a walk over a dictionary.
                dic.Remove(key);
            }
        }
    }
}
