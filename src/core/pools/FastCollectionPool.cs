using Tovan.Engine;

namespace Tovan.Core.Pool;

/// <summary>One pool for each kind of collection. A collection is cleared when it comes back and keeps its capacity.</summary>
public class FastCollectionPool<TCollection, TItem> : CollectionPool<TCollection, TItem>
    where TCollection : class, ICollection<TItem>, new();
