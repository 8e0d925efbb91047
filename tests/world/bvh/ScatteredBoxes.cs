using System.Numerics;
using Tovan.Core.BVH;
using Tovan.Engine.Maths;
using Tovan.Engine.Picture;

namespace Tovan.Vantorra.World.Tests;

/// <summary>Boxes to look for, and the slow search that cannot be wrong.</summary>
internal static class ScatteredBoxes
{
    public static BVHAABBObject Box(int id, Vector3 centre, float half) => new(centre - new Vector3(half), centre + new Vector3(half)) { IdInScene = id };

    public static List<BVHObject> Scatter(int count)
    {
        Random random = new(7);
        return [.. Enumerable.Range(0, count).Select(i => Box(i, new Vector3(random.Next(-100, 100), random.Next(-20, 20), random.Next(-100, 100)), 0.5f + random.NextSingle()))];
    }

    /// <summary>Every box against a frustum worked out from the pose alone.</summary>
    public static HashSet<int> PlainSearch(Camera camera, List<BVHObject> boxes, float distance, bool expand)
    {
        Vector3 eye = camera.Transform.Position - (expand ? camera.Transform.Forward * 10 : Vector3.Zero);
        Frustum frustum = Frustum.FromPose(eye, camera.Transform.Rotation, expand ? 72 : 60, camera.Aspect, expand ? 0.03f : camera.Near, distance);
        return [.. boxes.Where(box => frustum.Sees(box.GetBoundingBox().Bounds)).Select(static box => ((BVHAABBObject)box).IdInScene)];
    }

    public static void AssertSame(List<BVHObject> boxes, HashSet<int> expected, IEnumerable<int> found) => Assert.Equal(
        [],
        expected.Except(found).Select(i => $"lost {boxes[i].GetBoundingBox()}").Concat(found.Except(expected).Select(i => $"extra {boxes[i].GetBoundingBox()}")));
}
