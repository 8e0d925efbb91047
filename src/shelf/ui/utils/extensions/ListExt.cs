using System.Collections;

namespace QaviFramework;

/// <summary>Lists used as stacks and queues, read without fear of their ends, searched and sorted.</summary>
public static class ListExt
{
    /// <summary>Takes the last one; the default when there is none.</summary>
    public static T? Pop<T>(this IList<T> list) => Take(list, list.Count - 1);

    /// <summary>Takes the first one; the default when there is none.</summary>
    public static T? Shift<T>(this IList<T> list) => Take(list, 0);

    /// <summary>A new array: the items, then the list, which stays as it is.</summary>
    public static T[] Unshift<T>(this IList<T> inst, params T[] items) => [.. items, .. inst];

    public static T? GetRnd<T>(this IList<T> list, Random random) => list.Count == 0 ? default : list[random.Next(list.Count)];

    public static T SafeGetValue<T>(this IList<T>? list, int index, T defValue = default!) => list is not null && (uint)index < (uint)list.Count ? list[index] : defValue;

    public static bool SafeSetValue<T>(this IList<T>? list, int index, T value)
    {
        if (list is null || (uint)index >= (uint)list.Count)
        {
            return false;
        }

        list[index] = value;
        return true;
    }

    /// <param name="list">Searched from <paramref name="start"/> on.</param>
    /// <param name="value">Handed to the test as its second argument.</param>
    /// <param name="start">The first index looked at.</param>
    /// <param name="count">Where the search ends, as an index; 0 or less for the whole list.</param>
    /// <param name="equalsFun">Without it, the elements' own equality.</param>
    public static int IndexOf<T>(this IList<T> list, T value, int start, int count = 0, Func<T, T, bool>? equalsFun = null)
    {
        equalsFun ??= EqualityComparer<T>.Default.Equals;
        int end = count > 0 ? Math.Min(count, list.Count) : list.Count;
        for (int i = start; i < end; i++)
        {
            if (equalsFun(list[i], value))
            {
                return i;
            }
        }

        return -1;
    }

    /// <summary>In place; equal keys keep their order.</summary>
    public static void OrderSelf<T, TKey>(this IList<T> source, Func<T, TKey> keySelector, bool isDescending = false)
    {
        T[] sorted = [.. isDescending ? source.OrderByDescending(keySelector) : source.OrderBy(keySelector)];
        for (int i = 0; i < sorted.Length; i++)
        {
            source[i] = sorted[i];
        }
    }

    /// <summary>Of two equal keys the later element stays. No list gives a shared empty map, to be read only.</summary>
    public static Dictionary<K, T> ToDictionary<K, T>(this IList<T>? list, Func<T, K> getKeyHandler)
        where K : notnull
    {
        if (list is null)
        {
            return EmptyValue<Dictionary<K, T>>.Value;
        }

        Dictionary<K, T> map = new(list.Count);
        foreach (T item in list)
        {
            map[getKeyHandler(item)] = item;
        }

        return map;
    }

    public static bool FastRemoveAt(this IList list, int index) => list.FastRemoveAt(index, out _);

    /// <summary>The last element takes the place of the removed one, so the order is lost.</summary>
    /// <param name="list">Of any type.</param>
    /// <param name="index">What goes.</param>
    /// <param name="curMoveItemIndex">Where the last element now stands; -1 when nothing moved.</param>
    public static bool FastRemoveAt(this IList list, int index, out int curMoveItemIndex)
    {
        curMoveItemIndex = -1;
        int last = list.Count - 1;
        if ((uint)index > (uint)last || last < 0)
        {
            return false;
        }

        object? item = list[last];
        list.RemoveAt(last);
        if (index != last)
        {
            list[index] = item;
            curMoveItemIndex = index;
        }

        return true;
    }

    public static bool FastRemove(this IList list, object? item) => list.IndexOf(item) is >= 0 and int index && list.FastRemoveAt(index);

    /// <summary>Whether this very object stands there.</summary>
    public static bool VerifyIndex<T>(this IList<T> list, int index, T item) where T : class => (uint)index < (uint)list.Count && ReferenceEquals(list[index], item);

    public static bool ContainsByUint(this uint[] list, uint value) => Array.IndexOf(list, value) >= 0;

    public static bool EqualsUInt(uint a, uint b) => a == b;

    private static T? Take<T>(IList<T> list, int index)
    {
        if (list.Count == 0)
        {
            return default;
        }

        T item = list[index];
        list.RemoveAt(index);
        return item;
    }
}
