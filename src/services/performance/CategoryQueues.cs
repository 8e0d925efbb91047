using Tovan.AssetModule;

namespace Tovan.PerformanceMoniter;

/// <summary>The queues of one kind of operation, from the lowest category to the highest.</summary>
internal sealed class CategoryQueues<T> where T : AsyncOperationBase
{
    private readonly List<OperationQueue<T>> _queues = [];
    private readonly Action<uint> _sortAnew;
    private readonly int _capacity;

    public CategoryQueues(int capacity)
    {
        _capacity = capacity;
        _sortAnew = category => Of(category).NeedsSorting = true;
    }

    public void Add(T operation)
    {
        operation.PriorityChanged += _sortAnew;
        Of(operation.Category).Add(operation);
    }

    /// <summary>The highest category goes first.</summary>
    public void Run(Func<T, bool, bool> mustWait, Action<T> letGo)
    {
        // Callbacks may bring in new categories, so the way down goes by category and not by place.
        for (OperationQueue<T>? queue = Below(1L + uint.MaxValue); queue is not null; queue = Below(queue.Category))
        {
            queue.Run(mustWait, letGo);
        }
    }

    private OperationQueue<T>? Below(long category)
    {
        for (int i = _queues.Count - 1; i >= 0; i--)
        {
            if (_queues[i].Category < category && !_queues[i].IsEmpty)
            {
                return _queues[i];
            }
        }

        return null;
    }

    private OperationQueue<T> Of(uint category)
    {
        int place = _queues.FindIndex(queue => queue.Category >= category);
        place = place < 0 ? _queues.Count : place;
        if (place == _queues.Count || _queues[place].Category != category)
        {
            _queues.Insert(place, new OperationQueue<T>(category, _capacity));
        }

        return _queues[place];
    }
}
