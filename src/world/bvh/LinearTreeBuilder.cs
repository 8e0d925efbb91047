using System.Numerics;
using Tovan.Engine.Maths;

namespace Tovan.Core.BVH;

/// <summary>Builds a radix tree over sorted codes. It works on copies only, so it may run on any thread.</summary>
internal sealed class LinearTreeBuilder(uint[] codes, Vector3[] minima, Vector3[] maxima)
{
    /// <summary>Below this, handing the work to other threads costs more than it saves.</summary>
    private const int ParallelFrom = 4096;

    private readonly int _count = codes.Length;

    /// <summary>Sorted place to place in the caller's list.</summary>
    public int[] SortedIndexes { get; } = [.. Enumerable.Range(0, codes.Length)];

    /// <summary>First the leaves in sorted order, then the inner nodes, of which the first is the root.</summary>
    public LBVHTreeNode[] Nodes { get; } = new LBVHTreeNode[(2 * codes.Length) - 1];

    public LinearTreeBuilder Run()
    {
        Array.Sort(codes, SortedIndexes);
        for (int i = 0; i < _count; i++)
        {
            int id = SortedIndexes[i];
            Nodes[i] = new LBVHTreeNode
            {
                objectId = id,
                leftChild = -1,
                rightChild = -1,
                parent = -1,
                first = i,
                last = i,
                isLeaf = true,
                aabb = Bounds.FromMinMax(minima[id], maxima[id]),
            };
        }

        if (_count >= ParallelFrom)
        {
            Parallel.For(0, _count - 1, Link);
        }
        else
        {
            for (int i = 0; i < _count - 1; i++)
            {
                Link(i);
            }
        }

        Enclose();
        return this;
    }

    /// <summary>Finds the run and the children of one inner node from the codes alone, whatever the others do (Karras 2012).</summary>
    private void Link(int i)
    {
        (int first, int last) = DetermineRange(i);
        int split = FindSplit(first, last);
        int left = split == first ? split : _count + split;
        int right = split + 1 == last ? split + 1 : _count + split + 1;
        ref LBVHTreeNode node = ref Nodes[_count + i];
        node.objectId = -1;
        node.leftChild = left;
        node.rightChild = right;
        node.first = first;
        node.last = last;
        Nodes[left].parent = _count + i;
        Nodes[right].parent = _count + i;
    }

    private (int First, int Last) DetermineRange(int i)
    {
        int direction = CommonPrefix(i, i + 1) > CommonPrefix(i, i - 1) ? 1 : -1;
        int least = CommonPrefix(i, i - direction);
        int reach = 2;
        while (CommonPrefix(i, i + (reach * direction)) > least)
        {
            reach *= 2;
        }

        int length = 0;
        for (int step = reach / 2; step >= 1; step /= 2)
        {
            if (CommonPrefix(i, i + ((length + step) * direction)) > least)
            {
                length += step;
            }
        }

        int end = i + (length * direction);
        return (Math.Min(i, end), Math.Max(i, end));
    }

    /// <summary>The last place that shares more bits with the first than the whole run does.</summary>
    private int FindSplit(int first, int last)
    {
        int prefix = CommonPrefix(first, last);
        int split = first;
        int step = last - first;
        do
        {
            step = (step + 1) / 2;
            if (split + step < last && CommonPrefix(first, split + step) > prefix)
            {
                split += step;
            }
        }
        while (step > 1);

        return split;
    }

    /// <summary>How many leading bits two codes share; equal codes go on with their places, so that no two are the same.</summary>
    private int CommonPrefix(int i, int j)
    {
        if ((uint)j >= (uint)_count)
        {
            return -1;
        }

        uint difference = codes[i] ^ codes[j];
        return difference != 0 ? BitOperations.LeadingZeroCount(difference) : 32 + BitOperations.LeadingZeroCount((uint)(i ^ j));
    }

    /// <summary>Boxes from the leaves up. Children come after their parent in the visiting order, so its reverse has them first.</summary>
    private void Enclose()
    {
        if (_count < 2)
        {
            return;
        }

        int[] order = new int[_count - 1];
        Vector3[] low = new Vector3[_count - 1];
        Vector3[] high = new Vector3[_count - 1];
        int known = 1;
        order[0] = _count;
        for (int i = 0; i < known; i++)
        {
            LBVHTreeNode node = Nodes[order[i]];
            if (node.leftChild >= _count)
            {
                order[known++] = node.leftChild;
            }

            if (node.rightChild >= _count)
            {
                order[known++] = node.rightChild;
            }
        }

        for (int i = known - 1; i >= 0; i--)
        {
            ref LBVHTreeNode node = ref Nodes[order[i]];
            (Vector3 leftLow, Vector3 leftHigh) = Corners(node.leftChild);
            (Vector3 rightLow, Vector3 rightHigh) = Corners(node.rightChild);
            int own = order[i] - _count;
            low[own] = Vector3.Min(leftLow, rightLow);
            high[own] = Vector3.Max(leftHigh, rightHigh);
            node.aabb = Bounds.FromMinMax(low[own], high[own]);
        }

        (Vector3 Low, Vector3 High) Corners(int index) => index < _count
            ? (minima[SortedIndexes[index]], maxima[SortedIndexes[index]])
            : (low[index - _count], high[index - _count]);
    }
}
