/*
 * Compares the frustum culling of a bounding volume hierarchy with a plain search over the same
 * scattered boxes. Both get the same camera, distance and expand flag, and must find the same
 * boxes for counts from 1 to 6000.
 */
using System.Numerics;
using Tovan.Core.BVH;
using Tovan.Engine;
using Tovan.Engine.Picture;
using static Tovan.Vantorra.World.Tests.ScatteredBoxes;

namespace Tovan.Vantorra.Shelf.Tests;

public sealed class HalvedHierarchyTests : FreshWorld
{
    [Theory]
    [InlineData(1, false)]
    [InlineData(2, false)]
    [InlineData(5, true)]
    [InlineData(700, false)]
    [InlineData(6000, true)]
    public void It_sees_what_a_plain_search_sees(int count, bool expand)
    {
        Camera camera = new SceneObject("eye").AddComponent<Camera>();
        camera.Transform.Position = new Vector3(10, 5, -20);
        camera.Transform.EulerAngles = new Vector3(10, 25, 0);
        List<BVHObject> boxes = Scatter(count);

        using BVH halved = new([.. boxes], 30, 1);
        List<int> nodes = [];
        halved.FrustumCulling(camera, 85, nodes, out int total, expand);
        // A found node stands for a run of places in the sorted order, with both ends included,
        // hence the + 1: first 4 and last 6 give three places. Each place is then turned back into
        // the id of its box.
        int[] found = [.. nodes.SelectMany(node => Enumerable.Range(halved.flatTreeList[node].first, halved.flatTreeList[node].last - halved.flatTreeList[node].first + 1)
            .Select(place => ((BVHAABBObject)halved.GetPrimitiveBySortedIndex(place)).IdInScene))];
        // Equal only if the reported total covers every box of the returned nodes, counting a box
        // twice if two nodes hold it.
        Assert.Equal(total, found.Length);
        AssertSame(boxes, PlainSearch(camera, boxes, 85, expand), found);
    }
}
