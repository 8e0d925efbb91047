namespace Tovan.StateSync;

/// <summary>A set that is walked in the order in which its members came; .NET's own fills holes after a removal.</summary>
internal sealed class OrderedSet<T> where T : notnull
{
    private readonly OrderedDictionary<T, bool> _members = [];

    public void Add(T member) => _members.TryAdd(member, true);

    public void Remove(T member) => _members.Remove(member);

    public void Clear() => _members.Clear();

    public OrderedDictionary<T, bool>.KeyCollection.Enumerator GetEnumerator() => _members.Keys.GetEnumerator();
}
