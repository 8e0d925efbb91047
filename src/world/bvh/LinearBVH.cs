using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Picture;

namespace Tovan.Core.BVH;

/// <summary>A hierarchy for many objects: sorted along a curve through space, then linked by all cores at once. The caller's list keeps its order.</summary>
public sealed class LinearBVH(List<BVHObject> primitives, MortonCodeType codeType) : FrustumTree, IDisposable
{
    private readonly List<BVHObject> _buildPrimitves = primitives;
    private readonly MortonCodeType _mortonCodeType = codeType;

    // SPEED: kept between questions; a chain of equal places can be as deep as the tree has leaves.
    private int[] _toVisit = new int[64];
    private int _latestBuild;

    public List<BVHObject> BuildPrimitves => _buildPrimitves;

    public int NumNodes { get; } = (2 * primitives.Count) - 1;

    public int NumLeafs { get; } = primitives.Count;

    /// <summary>Sorted place to place in the caller's list. Empty until the hierarchy is built.</summary>
    public int[] sortedIndexes { get; private set; } = [];

    /// <summary>The leaves in sorted order, then the inner nodes. Empty until the hierarchy is built.</summary>
    public LBVHTreeNode[] flatTreeList { get; private set; } = [];

    /// <summary>The inner node that covers all, or the only leaf.</summary>
    private int Root => NumLeafs > 1 ? NumLeafs : 0;

    public void Build() => Take(Prepare().Run(), ++_latestBuild);

    /// <summary>Sorts and links on other threads. Until it is done, an earlier tree answers.</summary>
    public async GameTask BuildAsync(CancellationToken cancellationToken = default)
    {
        cancellationToken.ThrowIfCancellationRequested();
        LinearTreeBuilder builder = Prepare();
        int build = ++_latestBuild;
        await GameTask.InBackground(builder.Run);
        cancellationToken.ThrowIfCancellationRequested();
        Take(builder, build);
    }

    /// <summary>Adds the nodes whose objects are all taken as visible. A node that is wholly inside stands for all below it.</summary>
    public void FrustumCulling(Camera camera, float maxDistance, List<int> cullResult, out int primitivesCount, bool expandRange = false)
    {
        primitivesCount = 0;
        if (flatTreeList.Length == 0)
        {
            return;
        }

        LookThrough(camera, maxDistance, expandRange);
        int waiting = 0;
        _toVisit[waiting++] = Root;
        while (waiting > 0)
        {
            int index = _toVisit[--waiting];
            ref readonly LBVHTreeNode node = ref flatTreeList[index];
            IntersectResult result = FrustumCulling(node.aabb, Planes);
            if (result == IntersectResult.Intersect && !node.isLeaf)
            {
                if (waiting + 2 > _toVisit.Length)
                {
                    Array.Resize(ref _toVisit, _toVisit.Length * 2);
                }

                _toVisit[waiting++] = node.rightChild;
                _toVisit[waiting++] = node.leftChild;
            }
            else if (result != IntersectResult.Outside)
            {
                cullResult.Add(index);
                primitivesCount += node.last - node.first + 1;
            }
        }
    }

    public BVHObject GetPrimitiveBySortedIndex(int sortedIndex) => _buildPrimitves[sortedIndexes[sortedIndex]];

    public int GetOriginalIndex(int sortedIndex) => sortedIndexes[sortedIndex];

    public void Dispose()
    {
        _latestBuild++;
        sortedIndexes = [];
        flatTreeList = [];
    }

    /// <summary>Copies what the builder needs, so that the objects may change meanwhile.</summary>
    private LinearTreeBuilder Prepare()
    {
        int count = _buildPrimitves.Count;
        if (count == 0)
        {
            throw new ArgumentException("There is nothing to build a hierarchy of.");
        }

        Vector3[] minima = new Vector3[count];
        Vector3[] maxima = new Vector3[count];
        Vector3 low = new(float.PositiveInfinity);
        Vector3 high = new(float.NegativeInfinity);
        for (int i = 0; i < count; i++)
        {
            BVHBox box = _buildPrimitves[i].GetBoundingBox();
            minima[i] = box.min;
            maxima[i] = box.max;
            low = Vector3.Min(low, box.min);
            high = Vector3.Max(high, box.max);
        }

        uint[] codes = new uint[count];
        for (int i = 0; i < count; i++)
        {
            Vector3 place = (_buildPrimitves[i].GetCentroid() - low) / (high - low);
            codes[i] = _mortonCodeType == MortonCodeType.Bit32_2D ? MortonCode.CalculateMortonCode2D(place) : MortonCode.CalculateMortonCode3D(place);
        }

        return new LinearTreeBuilder(codes, minima, maxima);
    }

    /// <summary>A build that was overtaken, or whose hierarchy is disposed, comes to nothing.</summary>
    private void Take(LinearTreeBuilder built, int build)
    {
        if (build == _latestBuild)
        {
            sortedIndexes = built.SortedIndexes;
            flatTreeList = built.Nodes;
        }
    }
}
