namespace Tovan.Core;

/// <summary>Items grouped by their order, lowest first; walk the groups from the end.</summary>
internal sealed class OrderGroups<T> where T : class
{
    private readonly List<OrderGroup<T>> _groups = [];

    public int Count => _groups.Count;

    public OrderGroup<T> this[int index] => _groups[index];

    /// <summary>The group of an order, made when it is new.</summary>
    public OrderGroup<T> Of(int order)
    {
        int index = 0;
        while (index < _groups.Count && _groups[index].Order < order)
        {
            index++;
        }

        if (index == _groups.Count || _groups[index].Order != order)
        {
            _groups.Insert(index, new OrderGroup<T>(order));
        }

        return _groups[index];
    }
}
