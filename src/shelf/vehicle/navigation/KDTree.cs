/*
 * Build copies the values of the items and splits them into a balanced binary tree, in which each
 * node holds one item and the dimension that divides its two halves. GetNearest runs a Search that
 * goes down the target's side first and enters the other side only if something nearer could lie
 * there. The best items so far wait in a MyPriorityQueue with the farthest on top, where it is
 * compared and replaced. As values are copied, an item that moves is found at its old place until
 * the next Build.
 */
using Tovan.Engine;

namespace Tovan.Vantorra.Navigation;

/// <summary>Finds the nearest of many items without looking at them all.</summary>
/// <param name="demensions">How many values of each item count.</param>
/// <param name="funcGetValues">Where an item lies.</param>
public sealed class KDTree<T>(int demensions, KDTree<T>.FuncGetValues funcGetValues) where T : class
{
    private readonly List<DataItem> _items = [];
    private KDTreeNode? _root;

    public delegate IReadOnlyList<float> FuncGetValues(T item);

    public void Build(IEnumerable<T?> data)
    {
        _items.Clear();
        foreach (T? item in data)
        {
            if (item is not null)
            {
                _items.Add(new DataItem(item, ReadValues(item)));
            }
        }

        _root = Split(0, _items.Count - 1);
    }

    /// <summary>At most this many items, the nearest first.</summary>
    /// <param name="cnt">How many items were looked at.</param>
    public List<T> GetNearest(T target, int k, out int cnt)
    {
        // Asking for 10 of 3 items gives 3, and a negative k gives none. A target that is itself
        // in the tree is not left out.
        Search search = new(ReadValues(target), Math.Clamp(k, 0, _items.Count));
        if (search.Wanted > 0)
        {
            search.Visit(_root);
        }

        cnt = search.Visited;
        List<T> nearest = [];
        while (search.Best.Size > 0)
        {
            nearest.Add(search.Best.Dequeue().Item.Item);
        }

        // The queue gave out the farthest first, so distances 5, 3, 1 become 1, 3, 5.
        nearest.Reverse();
        return nearest;
    }

    /// <summary>Null in an empty tree.</summary>
    public T? GetNearest(T target) => GetNearest(target, 1, out _) is [var nearest] ? nearest : null;

    private float[] ReadValues(T item)
    {
        IReadOnlyList<float> given = funcGetValues(item);
        // Too few values are logged but do not stop the work: the missing ones stay 0.
        if (given.Count < demensions)
        {
            Log.Error($"dataItem dimension < {demensions}");
        }

        float[] values = new float[demensions];
        for (int i = 0; i < Math.Min(demensions, given.Count); i++)
        {
            values[i] = given[i];
        }

        return values;
    }

    private KDTreeNode? Split(int from, int to)
    {
        if (to < from)
        {
            return null;
        }

        // The item in the middle becomes the node, and the rest go to its sides: 0 to 6 gives node
        // 3 with 0 to 2 and 4 to 6. Sorting a side later moves nothing outside its own range.
        int widest = FindWidest(from, to);
        _items.Sort(from, to - from + 1, Comparer<DataItem>.Create((a, b) => a.Values[widest].CompareTo(b.Values[widest])));
        int middle = (from + to) >> 1;
        return new KDTreeNode(_items[middle], widest, Split(from, middle - 1), Split(middle + 1, to));
    }

    /// <summary>The dimension in which the items lie farthest apart.</summary>
    private int FindWidest(int from, int to)
    {
        // Spread is the sum of squared distances from the mean, left undivided because the count
        // is the same in each dimension. Values 1 and 5 give 8, while 0 and 10 give 50 and win. On
        // a tie the lower dimension stays.
        int widest = 0;
        float most = -1;
        for (int d = 0; d < demensions; d++)
        {
            float sum = 0;
            for (int i = from; i <= to; i++)
            {
                sum += _items[i].Values[d];
            }

            float mean = sum / (to - from + 1);
            float spread = 0;
            for (int i = from; i <= to; i++)
            {
                spread += (_items[i].Values[d] - mean) * (_items[i].Values[d] - mean);
            }

            if (spread > most)
            {
                (widest, most) = (d, spread);
            }
        }

        return widest;
    }

    private readonly record struct DataItem(T Item, float[] Values);

    private sealed record KDTreeNode(DataItem Item, int Split, KDTreeNode? Left, KDTreeNode? Right);

    private sealed class Search(float[] target, int wanted)
    {
        public int Wanted => wanted;

        public int Visited { get; private set; }

        /// <summary>The farthest of them on top.</summary>
        public MyPriorityQueue<(DataItem Item, float Distance)> Best { get; } = new(static (a, b) => a.Distance.CompareTo(b.Distance), wanted + 1);

        private bool IsFull => Best.Size >= wanted;

        public void Visit(KDTreeNode? node)
        {
            if (node is null)
            {
                return;
            }

            Visited++;
            float distance = DistanceTo(node.Item.Values);
            if (!IsFull || distance < Best.Top().Distance)
            {
                // The farthest makes room first, so the queue never holds more than the wanted
                // number.
                if (IsFull)
                {
                    Best.Dequeue();
                }

                Best.Enqueue((node.Item, distance));
            }

            // The gap is the distance to the dividing plane, and nothing beyond the plane can be
            // nearer than that. With the target at 4 and the node at 10 the gap is -6, so the left
            // side comes first; if the worst kept distance is 5, the right side is skipped. Until
            // the queue is full, both sides are visited.
            float gap = target[node.Split] - node.Item.Values[node.Split];
            Visit(gap < 0 ? node.Left : node.Right);
            if (!IsFull || MathF.Abs(gap) < Best.Top().Distance)
            {
                Visit(gap < 0 ? node.Right : node.Left);
            }
        }

        private float DistanceTo(float[] values)
        {
            float sum = 0;
            for (int i = 0; i < values.Length; i++)
            {
                sum += (values[i] - target[i]) * (values[i] - target[i]);
            }

            // The root is needed because Visit compares this with a gap along one axis.
            return MathF.Sqrt(sum);
        }
    }
}
