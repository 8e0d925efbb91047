using Tovan.Engine.Maths;

namespace QaviFramework;

/// <summary>Lists without their doubles, and in no order at all.</summary>
public static class ListExtensions
{
    /// <summary>The first of each stays.</summary>
    public static void RemoveDuplicate<T>(this List<T> list)
    {
        HashSet<T> seen = HashSetPool<T>.Get();
        list.RemoveAll(item => !seen.Add(item));
        HashSetPool<T>.Put(seen);
    }

    public static void Shuffle<T>(this IList<T> array)
    {
        for (int i = 0; i < array.Count; i++)
        {
            int other = RandomSource.Shared.Range(0, array.Count);
            (array[i], array[other]) = (array[other], array[i]);
        }
    }
}
