namespace Tovan.Core.Pool;

/// <summary>Lists for a few statements.</summary>
public class FastListPool<T> : FastCollectionPool<List<T>, T>;
