/*
 * Lends collections and text builders, so that frequent users need not allocate new ones. What Get
 * hands out goes back through Put or Release of the same pool. The methods that also return an
 * array or a string copy the content first and give the container back afterwards, so their result
 * stays valid. Lists, sets and maps come from the engine's own loans, while the other kinds wait
 * in static pools here, one for each item type.
 */
using System.Text;

namespace QaviFramework;

/// <summary>Lists on loan, from any thread: empty when taken, given back once and not touched afterwards.</summary>
public static class ListPool<T>
{
    public static List<T> Get() => Tovan.Engine.LoanedLists<T>.Get();

    public static void Put(List<T> list) => Tovan.Engine.LoanedLists<T>.Release(list);

    public static T[] PutAndToArray(List<T> list)
    {
        // The copy has to come before Put, since the list may be emptied and lent to someone else
        // after that.
        T[] items = [.. list];
        Put(list);
        return items;
    }
}

/// <summary>Sets on loan.</summary>
public static class HashSetPool<T>
{
    public static HashSet<T> Get() => Tovan.Engine.LoanedSets<T>.Get();

    public static HashSet<T> Get(IEnumerable<T> initData)
    {
        HashSet<T> set = Get();
        // Duplicates fall together: 3, 3, 5 gives a set of two. The caller still has to give it
        // back.
        set.UnionWith(initData);
        return set;
    }

    public static void Put(HashSet<T> list) => Tovan.Engine.LoanedSets<T>.Release(list);
}

/// <summary>Maps on loan.</summary>
public static class DictionaryPool<K, V>
    where K : notnull
{
    public static Dictionary<K, V> Get() => Tovan.Engine.LoanedMaps<K, V>.Get();

    public static void Put(Dictionary<K, V> map) => Tovan.Engine.LoanedMaps<K, V>.Release(map);
}

/// <summary>Stacks on loan.</summary>
public static class StackPool<T>
{
    /// <summary>
    /// Clearing at release, not at Get, means that a waiting stack keeps none of its former items
    /// alive.
    /// </summary>
    private static readonly Tovan.Engine.Spares<Stack<T>> g_pool = new(static () => new Stack<T>(), onRelease: static s => s.Clear());

    public static Stack<T> Get() => g_pool.Get();

    public static void Put(Stack<T> list) => g_pool.Release(list);

    /// <summary>The top comes first.</summary>
    public static T[] PutAndToArray(Stack<T> list)
    {
        T[] items = [.. list];
        Put(list);
        return items;
    }
}

/// <summary>Text builders on loan.</summary>
public static class SbPool
{
    private static readonly Tovan.Engine.Spares<StringBuilder> g_pool = new(static () => new StringBuilder(), onRelease: static b => b.Clear());

    public static StringBuilder Get() => g_pool.Get();

    public static void Put(StringBuilder sb) => g_pool.Release(sb);

    public static string PutAndToStr(StringBuilder sb)
    {
        string text = sb.ToString();
        Put(sb);
        return text;
    }
}

/// <summary>Linked lists on loan, on the main thread.</summary>
public static class LinkedListPool<T>
{
    /// <summary>
    /// Nothing is done at Get because the list was emptied at release. ObjectPool counts what it
    /// makes without a lock, hence the one thread.
    /// </summary>
    private static readonly ObjectPool<LinkedList<T>> s_ListPool = new(null, static l => l.Clear());

    public static LinkedList<T> Get() => s_ListPool.Get();

    public static void Release(LinkedList<T> toRelease) => s_ListPool.Release(toRelease);
}
