namespace Tovan.Engine;

/// <summary>Lists, sets and maps for a few statements on busy roads: they come empty and are emptied on return.</summary>
public class CollectionPool<TCollection, TItem>
    where TCollection : class, ICollection<TItem>, new()
{
    private static readonly Spares<TCollection> s_pool = new(static () => new TCollection(), onRelease: static c => c.Clear());

    public static TCollection Get() => s_pool.Get();

    public static PooledObject<TCollection> Get(out TCollection collection) => s_pool.Get(out collection);

    public static void Release(TCollection collection) => s_pool.Release(collection);
}

/// <summary>Pooled lists.</summary>
public sealed class LoanedLists<T> : CollectionPool<List<T>, T>;

/// <summary>Pooled sets.</summary>
public sealed class LoanedSets<T> : CollectionPool<HashSet<T>, T>;

/// <summary>Pooled maps.</summary>
public sealed class LoanedMaps<TKey, TValue> : CollectionPool<Dictionary<TKey, TValue>, KeyValuePair<TKey, TValue>>
    where TKey : notnull;
