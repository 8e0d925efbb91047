using System.Numerics;
using Tovan.Core.BVH;
using Tovan.Engine;
using Tovan.Engine.Picture;
using static Tovan.Vantorra.World.Tests.ScatteredBoxes;

namespace Tovan.Vantorra.World.Tests;

/// <summary>The sorted hierarchy finds the same as a plain search, only sooner.</summary>
public sealed class HierarchyTests : FreshWorld
{
    private readonly Camera _camera;

    public HierarchyTests()
    {
        _camera = new SceneObject("eye").AddComponent<Camera>();
        _camera.Transform.Position = new Vector3(10, 5, -20);
        _camera.Transform.EulerAngles = new Vector3(10, 25, 0);
    }

    [Theory]
    [InlineData(1, false)]
    [InlineData(2, false)]
    [InlineData(5, true)]
    [InlineData(700, false)]
    [InlineData(700, true)]
    [InlineData(6000, true)]
    public void The_hierarchy_sees_what_a_plain_search_sees(int count, bool expand)
    {
        List<BVHObject> boxes = Scatter(count);
        HashSet<int> seen = PlainSearch(_camera, boxes, 85, expand);

        LinearBVH linear = new([.. boxes], MortonCodeType.Bit32_3D);
        linear.Build();
        AssertSame(boxes, seen, Covered(linear, 85, expand));
        Assert.Equal(Enumerable.Range(0, count), linear.sortedIndexes.Order());

        LinearBVH flat = new([.. boxes], MortonCodeType.Bit32_2D);
        flat.Build();
        AssertSame(boxes, seen, Covered(flat, 85, expand));

        Assert.Equal((60f, 12_000f), (_camera.FieldOfView, _camera.Far));
    }

    [Fact]
    public void Objects_in_one_place_become_leaves_of_their_own()
    {
        List<BVHObject> boxes = [.. Enumerable.Range(0, 3000).Select(static i => Box(i, new Vector3(20, 0, 20), 1))];
        LinearBVH tree = new(boxes, MortonCodeType.Bit32_2D);
        tree.Build();
        Assert.Equal(PlainSearch(_camera, boxes, 500, false), Covered(tree, 500, false));
        Assert.Equal(3000, tree.flatTreeList.Count(static node => node.isLeaf));
        Assert.Equal((0, 2999), (tree.flatTreeList[3000].first, tree.flatTreeList[3000].last));
        Assert.Equal(new Vector3(19, -1, 19), tree.flatTreeList[3000].aabb.Min);
    }

    [Fact]
    public void A_tree_built_in_the_background_appears_in_a_later_frame_unless_it_is_cancelled()
    {
        LinearBVH tree = new(Scatter(2000), MortonCodeType.Bit32_3D);
        using CancellationTokenSource stop = new();
        GameTask cancelled = tree.BuildAsync(stop.Token);
        stop.Cancel();
        Assert.True(Finish(cancelled));
        Assert.True(cancelled.IsCancelled);
        Assert.Empty(tree.flatTreeList);

        GameTask done = tree.BuildAsync();
        Assert.Empty(tree.flatTreeList);
        Assert.True(Finish(done));
        Assert.Equal(3999, tree.flatTreeList.Length);

        GameTask late = tree.BuildAsync();
        tree.Dispose();
        Assert.True(Finish(late));
        Assert.Empty(tree.flatTreeList);
        Assert.Throws<ArgumentException>(() => new LinearBVH([], MortonCodeType.Bit32_3D).Build());
    }

    [Fact]
    public void Asking_allocates_nothing()
    {
        LinearBVH tree = new(Scatter(5000), MortonCodeType.Bit32_3D);
        tree.Build();
        List<int> nodes = [];
        Assert.Equal(0, Allocations.Of(() =>
        {
            nodes.Clear();
            tree.FrustumCulling(_camera, 90, nodes, out _);
        }));
        Assert.NotEmpty(nodes);
    }

    [Fact]
    public void Codes_take_the_axes_in_turn()
    {
        Assert.Equal(0x3FFFFFFFu, MortonCode.CalculateMortonCode3D(Vector3.One));
        Assert.Equal(0b100_001_010u, MortonCode.CalculateMortonCode3D(new Vector3(4, 1, 2) / 1024));
        Assert.Equal(0b10_00_01u, MortonCode.CalculateMortonCode2D(new Vector3(4, 9, 1) / 65536));
        Assert.Equal(0u, MortonCode.CalculateMortonCode3D(new Vector3(float.NaN)));
    }

    [Theory]
    [InlineData(-5, 1, 1, 1, 0, 0, true, 5)]
    [InlineData(1, 1, 1, 2, 0, 0, true, -0.5f)]
    [InlineData(-5, 5, 1, 1, 0, 0, false, 0)]
    [InlineData(5, 1, 1, 1, 0, 0, false, 0)]
    [InlineData(-1, -1, 1, 1, 1, 0, true, 1)]
    public void Rays_enter_boxes(float x, float y, float z, float dx, float dy, float dz, bool hits, float length)
    {
        BVHRay ray = new(new Vector3(x, y, z), new Vector3(dx, dy, dz));
        BVHIntersectionInfo info = new();
        BVHAABBObject box = new(Vector3.Zero, new Vector3(2, 4, 6));
        Assert.Equal(hits, box.GetIntersection(ref ray, ref info));
        Assert.Equal(length, info.length);
        Assert.Equal(hits ? box : null, info.obj);
        if (hits)
        {
            Assert.Equal(-Vector3.UnitX, box.GetNormal(ref info));
        }

        Assert.Equal((2, 88f), (box.aabb.MaxDimension(), box.aabb.SurfaceArea()));
    }

    private static bool Finish(GameTask task) => FrameLoop.RunUntil(() => task.IsDone);

    private static HashSet<int> Covered(LinearBVH tree, float distance, bool expand, Camera? eye = null)
    {
        List<int> nodes = [];
        tree.FrustumCulling(eye ? eye : Camera.All[0], distance, nodes, out int total, expand);
        int[] found = [.. nodes.SelectMany(node => Enumerable.Range(tree.flatTreeList[node].first, tree.flatTreeList[node].last - tree.flatTreeList[node].first + 1)
            .Select(place => ((BVHAABBObject)tree.GetPrimitiveBySortedIndex(place)).IdInScene))];
        Assert.Equal(total, found.Length);
        return [.. found];
    }
}
