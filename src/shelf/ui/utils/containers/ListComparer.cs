namespace QaviFramework;

/// <summary>Lets lists be keys: equal when their elements are, in order.</summary>
public sealed class ListComparer<T> : IEqualityComparer<List<T>>
{
    public static ListComparer<T> Default { get; } = new();

    public bool Equals(List<T>? x, List<T>? y)
    {
        ArgumentNullException.ThrowIfNull(x);
        ArgumentNullException.ThrowIfNull(y);
        return x.SequenceEqual(y);
    }

    /// <summary>The same for any order of the elements.</summary>
    public int GetHashCode(List<T> obj)
    {
        int hash = 0;
        foreach (T item in obj)
        {
            hash ^= item?.GetHashCode() ?? 0;
        }

        return hash;
    }
}
