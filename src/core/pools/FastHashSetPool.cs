namespace Tovan.Core.Pool;

/// <summary>Hash sets for a few statements.</summary>
public class FastHashSetPool<T> : FastCollectionPool<HashSet<T>, T>;
