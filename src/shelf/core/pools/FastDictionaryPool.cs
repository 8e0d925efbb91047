namespace Tovan.Core.Pool;

/// <summary>Dictionaries for a few statements.</summary>
public class FastDictionaryPool<TKey, TValue> : FastCollectionPool<Dictionary<TKey, TValue>, KeyValuePair<TKey, TValue>> where TKey : notnull;
