using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Picture;

namespace Tovan.Core.BVH;

/// <summary>A hierarchy built top-down by halving boxes. It reorders the caller's list, so that each node covers a run of it.</summary>
public sealed class BVH : FrustumTree, IDisposable
{
    private readonly List<BVHObject> _buildPrimitves;
    private readonly List<BVHFlatNode> _nodes = [];
    private readonly int _nodeMinLeafSize;
    private int _numLeafs;
    private int _depth;

    public BVH(List<BVHObject> primitives, int maxDepth, int leafSize)
    {
        _buildPrimitves = primitives;

        // A pair on one side of the middle could otherwise never be parted.
        _nodeMinLeafSize = Math.Max(1, leafSize);
        Build(0, primitives.Count - 1, 0, maxDepth);
        flatTreeList = [.. _nodes];
    }

    public BVHFlatNode[] flatTreeList { get; private set; }

    public int NumNodes => _nodes.Count;

    public int NumLeafs => _numLeafs;

    public int Depth => _depth;

    public List<BVHObject> BuildPrimitves => _buildPrimitves;

    /// <summary>Adds the nodes whose objects are all taken as visible. A node that is wholly inside stands for all below it.</summary>
    public void FrustumCulling(Camera camera, float maxDistance, List<int> cullResult, out int primitivesCount, bool expandRange = false)
    {
        LookThrough(camera, maxDistance, expandRange);
        primitivesCount = 0;
        int index = 0;

        // In depth-first order the next node to visit is either the next one or the one after all descendants.
        while (index < flatTreeList.Length)
        {
            ref readonly BVHFlatNode node = ref flatTreeList[index];
            IntersectResult result = FrustumCulling(node.aabb, Planes);
            if (result == IntersectResult.Intersect && node.rightOffset != 0)
            {
                index++;
                continue;
            }

            if (result != IntersectResult.Outside)
            {
                cullResult.Add(index);
                primitivesCount += node.last - node.first + 1;
            }

            index += node.descendants + 1;
        }
    }

    public BVHObject GetPrimitiveBySortedIndex(int sortedIndex) => _buildPrimitves[sortedIndex];

    /// <summary>The list itself is reordered, so both are the same.</summary>
    public int GetOriginalIndex(int sortedIndex) => sortedIndex;

    public void Dispose() => flatTreeList = [];

    /// <summary>Adds the node of a run of the list and, right behind it, all below it.</summary>
    private void Build(int start, int end, int depth, int depthLeft)
    {
        BVHBox box = new(_buildPrimitves[start].GetBoundingBox());
        for (int i = start + 1; i <= end; i++)
        {
            box.ExpandToInclude(_buildPrimitves[i].GetBoundingBox());
        }

        int index = _nodes.Count;
        BVHFlatNode node = new() { aabb = box.Bounds, startIndex = index, first = start, last = end, depth = depth };
        _nodes.Add(node);
        if (depthLeft < 1 || end - start + 1 <= _nodeMinLeafSize)
        {
            _depth = Math.Max(_depth, depth);
            _numLeafs++;
            return;
        }

        int middle = Partition(box, start, end);
        Build(start, middle - 1, depth + 1, depthLeft - 1);
        node.rightOffset = _nodes.Count;
        Build(middle, end, depth + 1, depthLeft - 1);
        node.descendants = _nodes.Count - index - 1;
        _nodes[index] = node;
    }

    /// <summary>Brings what lies before the middle of the box to the front; gives the place where the rest starts.</summary>
    private int Partition(BVHBox box, int start, int end)
    {
        int axis = PickVariance(start, end);
        float split = (box.min[axis] + box.max[axis]) / 2;
        int left = start;
        int right = end;
        float coordinate = _buildPrimitves[left].GetCentroid()[axis];
        while (left < right)
        {
            if (coordinate > split)
            {
                Log.Info($"{left} 和 {right} 交換 coord={coordinate}");
                (_buildPrimitves[left], _buildPrimitves[right]) = (_buildPrimitves[right], _buildPrimitves[left]);
                right--;
            }
            else
            {
                left++;
            }

            coordinate = _buildPrimitves[left].GetCentroid()[axis];
        }

        int middle = coordinate <= split ? left + 1 : left;
        if (middle > start && middle <= end)
        {
            return middle;
        }

        Log.Warning("所有节点出现在一边的情况要检查一下");
        return Math.Max(start + 1, (start + end) / 2);
    }

    /// <summary>The axis along which the objects are spread most; x when in doubt.</summary>
    private int PickVariance(int start, int end)
    {
        int count = end - start + 1;
        Vector3 mean = default;
        for (int i = start; i <= end; i++)
        {
            mean += _buildPrimitves[i].GetCentroid() / count;
        }

        Vector3 variance = default;
        for (int i = start; i <= end; i++)
        {
            Vector3 off = _buildPrimitves[i].GetCentroid() - mean;
            variance += off * off / (count - 1);
        }

        return variance.Z > variance.X && variance.Z > variance.Y ? 2
            : variance.Y > variance.X && variance.Y > variance.Z ? 1
            : 0;
    }
}
