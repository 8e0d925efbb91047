using Tovan.AssetModule;

namespace Tovan.PerformanceMoniter;

/// <summary>The waiting operations of one category, in the order in which they are served.</summary>
internal sealed class OperationQueue<T>(uint category, int capacity) where T : AsyncOperationBase
{
    private readonly List<Entry> _waiting = new(capacity);

    /// <summary>Asked for since the last pass; completion callbacks may ask while one runs.</summary>
    private readonly List<Entry> _new = new(capacity);
    private long _number;

    public uint Category => category;

    public bool IsEmpty => _waiting.Count + _new.Count == 0;

    public bool NeedsSorting { get; set; }

    public void Add(T operation) => _new.Add(new Entry(operation, operation.Life, _number++));

    /// <summary>Steps the operations until one has to wait for another frame, then drops what has ended.</summary>
    /// <param name="mustWait">Gets the operation and whether it is the first.</param>
    /// <param name="letGo">Gets each operation that leaves the queue at its end.</param>
    public void Run(Func<T, bool, bool> mustWait, Action<T> letGo)
    {
        TakeNew();
        int count = _waiting.Count;
        for (int i = 0; i < count; i++)
        {
            Entry entry = _waiting[i];
            if (!entry.IsCurrent)
            {
                continue;
            }

            T operation = entry.Operation;
            if (!operation.IsDone && mustWait(operation, i == 0))
            {
                break;
            }

            Step(operation);
        }

        // SPEED: up to a thousand wait here, so the list closes up in one go and keeps its order.
        int kept = 0;
        for (int i = 0; i < _waiting.Count; i++)
        {
            Entry entry = _waiting[i];
            if (entry.IsCurrent && !entry.Operation.IsFinished)
            {
                _waiting[kept++] = entry;
            }
            else if (entry.IsCurrent)
            {
                letGo(entry.Operation);
            }
        }

        _waiting.RemoveRange(kept, _waiting.Count - kept);
    }

    /// <summary>One failing callback must not hold up everybody behind it.</summary>
    private static void Step(T operation)
    {
        try
        {
            if (!operation.IsDone)
            {
                operation.OnUpdate();
            }

            if (operation.IsDone)
            {
                operation.SetFinish();
            }
        }
        catch (Exception error)
        {
            Kernel.Log.Exception(error.ToString());
            operation.SetAbort();
        }
    }

    private void TakeNew()
    {
        foreach (Entry entry in _new)
        {
            NeedsSorting |= entry.Operation.Priority != 0;
            _waiting.Add(entry);
        }

        _new.Clear();
        if (NeedsSorting)
        {
            NeedsSorting = false;
            _waiting.Sort(static (a, b) => a.Operation.CompareTo(b.Operation) is not 0 and var order ? order : a.Number.CompareTo(b.Number));
        }
    }

    /// <summary>An operation as it was queued. Released early, the same object may already serve somebody else.</summary>
    /// <param name="Number">Those of equal priority keep the order in which they came.</param>
    private readonly record struct Entry(T Operation, int Life, long Number)
    {
        public bool IsCurrent => Operation.Life == Life;
    }
}
