using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Maths;
using Tovan.HizCulling;
using Tovan.SceneObjectSystem;
using Tovan.SceneObjectSystem.Proto;
using Tovan.Vantorra.World.Tests.Streaming;
using Proto = Tovan.SceneObjectSystem.Proto;

namespace Tovan.Vantorra.World.Tests.Rendering;

/// <summary>What hides behind hills is left out, and nothing else.</summary>
public sealed class HiddenThingsTests : RunningWorld
{
    [Theory]
    [InlineData(true, 0.5f, 0.50002f, true)]
    [InlineData(true, 0.5f, 0.50001f, false)]
    [InlineData(false, 0.4999999f, 0.4999996f, false)]     // the same to six places
    [InlineData(false, 0.6f, 0.5f, true)]
    [InlineData(false, 0.4f, 0.5f, false)]
    public void A_box_is_hidden_when_all_before_it_is_nearer(bool isReversed, float nearest, float farthestDrawn, bool isHidden) =>
        Assert.Equal(isHidden, Job(new Vector3(0.1f, 0.1f, nearest), new Vector3(0.2f, 0.2f, nearest), farthestDrawn, isReversed).IsHizCulled(0));

    [Theory]
    [InlineData(-1.002f, 0)]     // over the edge of the picture
    [InlineData(0, -0.001f)]     // nearer than twice the near plane
    public void What_reaches_beyond_the_picture_is_always_drawn(float left, float near) =>
        Assert.False(Job(new Vector3(left, 0, near), new Vector3(0.5f, 0.5f, 0.9f), -1, false).IsHizCulled(0));

    [Fact]
    public void A_map_is_ready_when_all_its_boxes_are_read_and_can_be_given_up_before()
    {
        Assets.ProvideFolder("Town/", static name => name is "0_0" or "-1_3" ? static () => new TextAsset(SceneFiles.Write(new SceneObjectBunch { ScenePrefabList = [], SceneObjectList = [new Proto.SceneObject { AABBExtents = Vector3.One }] })) : null);
        List<float> progress = [];
        GameTask<bool> ready = Culling.PrepareMapData("Town", (1000, 1000), [100, 250], ["{0}_{1}", "{0}_{1}"], progress.Add);
        Assert.True(FrameLoop.RunUntil(() => ready.IsDone));
        Assert.True(ready.Result && Culling.IsReady);
        Assert.Equal([0.45f, 0.9f, 1], progress.Select(static p => MathF.Round(p, 3)));
        GameTask<bool> givenUp = Culling.PrepareMapData("Town", (1000, 1000), [100], ["{0}_{1}"], null);
        Culling.ClearMapData();
        Assert.True(FrameLoop.RunUntil(() => givenUp.IsDone));
        Assert.False(givenUp.Result || Culling.IsReady);
    }

    private static HizCullJobV2 Job(Vector3 low, Vector3 high, float depth, bool isReversed) => new()
    {
        // Clip space is the world here. A reversed depth counts from the other end.
        aabbs = [Bounds.FromMinMax(isReversed ? low with { Z = 1 - low.Z } : low, isReversed ? high with { Z = 1 - high.Z } : high)],
        world2HZB = Matrix4.Identity,
        depthbuffer = [.. Enumerable.Repeat(depth, 85)],
        mip0SizeVector = (8, 8),
        mipMaxIndex = 3,
        usesReversedZBuffer = isReversed,
    };
}
