namespace Tovan.Core;

/// <summary>The items of one order, as they came. A new one takes the place that was freed last.</summary>
internal sealed class OrderGroup<T>(int order) where T : class
{
    private readonly Stack<int> _free = [];

    public readonly int Order = order;

    /// <summary>SPEED: a plain array with gaps, walked every frame up to <see cref="Count"/>.</summary>
    public T?[] Items = new T?[4];

    public int Count { get; private set; }

    public int Take(T item)
    {
        if (!_free.TryPop(out int slot))
        {
            slot = Count++;
            if (slot == Items.Length)
            {
                Array.Resize(ref Items, slot * 2);
            }
        }

        Items[slot] = item;
        return slot;
    }

    public void Free(int slot)
    {
        Items[slot] = null;
        _free.Push(slot);
    }
}
