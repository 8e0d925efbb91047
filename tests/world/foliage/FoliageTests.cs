using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Maths;
using Tovan.Engine.Picture;
using Tovan.SceneObjectSystem;
using Tovan.SceneObjectSystem.Proto;
using Tovan.Vantorra.FoliageRenderSystem;
using Tovan.Vantorra.World.Tests.Streaming;
using SceneObject = Tovan.Engine.SceneObject;

namespace Tovan.Vantorra.World.Tests.Foliage;

/// <summary>Grass around the camera: all of it near, half and a quarter farther off, none behind.</summary>
public sealed class FoliageTests : RunningWorld
{
    private readonly Camera _camera;

    public FoliageTests()
    {
        Assets.Provide("Assets/Vantorra/Art/Tuft.prefab", static () => Template.Make("Tuft", static plant =>
        {
            MeshRenderer renderer = plant.AddComponent<MeshRenderer>();
            renderer.Mesh = new Mesh(new Vertex[3], [0, 1, 2]);
            renderer.Material = new Material();
        }));
        _camera = new SceneObject("Camera") { Tag = "MainCamera" }.AddComponent<Camera>();
    }

    [Theory]
    [InlineData(10, 64, 10)]
    [InlineData(10, 100, 5)]
    [InlineData(10, 128, 2)]
    [InlineData(3, 200, 1)]
    [InlineData(10, 400, 0)]     // out of reach
    [InlineData(10, -60, 0)]     // behind
    [InlineData(2500, 30, 2500)]
    public void Plants_thin_out_with_distance(int count, float distance, int drawn)
    {
        Plant("Meadow", new Vector3(0, 0, distance), count);
        Assert.True(Wait(Plants.AddBinFileFoliageRenderData("Meadow")));
        FrameLoop.RunFrame(0.02);
        Assert.Equal(drawn, Drawn());
        Assert.Equal((drawn + 1022) / 1023, InstancedRenderer.drawCalls);
    }

    [Fact]
    public void What_is_out_of_view_or_switched_off_is_not_drawn_any_more()
    {
        Plant("Meadow", new Vector3(0, 0, 40), 10);
        Wait(Plants.AddBinFileFoliageRenderData("Meadow"));
        FrameLoop.RunFrame(0.02);
        Assert.Equal(10, Drawn());
        _camera.Transform.EulerAngles = new Vector3(0, 180, 0);
        FrameLoop.RunFrame(0.02);
        Assert.Equal(0, Drawn());
        _camera.Transform.EulerAngles = default;
        Plants.SetDrawEnabled(false);
        FrameLoop.RunFrame(0.02);
        Assert.Equal(0, Drawn());
        Plants.SetDrawEnabled(true);
        FrameLoop.RunFrame(0.02);
        Assert.Equal(10, Drawn());
        Plants.ClearFoliageRenderData();
        Assert.Equal(0, Drawn());
    }

    [Fact]
    public void A_second_or_an_empty_file_harms_nobody()
    {
        using LogLines log = new();
        Plant("Meadow", default, 0);
        Assets.Provide("Bare", static () => new TextAsset(SceneFiles.Write(new SceneDetails { PrefabPath = "Tuft", DetailsList = [] })));
        Assert.True(Wait(Plants.AddBinFileFoliageRenderData("Bare")));
        Assert.False(Wait(Plants.AddBinFileFoliageRenderData("Bare")));
        Assert.Contains("植被文件 Bare 数据为空", string.Join('\n', log.Errors));
        Assert.Contains("重复添加二进制植被数据文件Bare", string.Join('\n', log.Errors));
        Assert.Equal(0, Drawn());
    }

    [Fact]
    public void Nothing_of_a_match_s_plants_is_held_when_it_is_over()
    {
        WeakReference first = Show("First");
        Plants.ClearFoliageRenderData();
        Show("Second");
        GC.Collect();
        Assert.False(first.IsAlive);

        WeakReference Show(string meadow)
        {
            Plant(meadow, new Vector3(0, 0, 40), 10);
            Wait(Plants.AddBinFileFoliageRenderData(meadow));
            FrameLoop.RunFrame(0.02);
            Assert.Equal(10, Drawn());
            Transform renderer = InstancedRenderer.Instance.Transform;
            return new WeakReference(renderer.GetChild(renderer.ChildCount - 1).SceneObject);
        }
    }

    private static int Drawn() => InstancedRenderer.InstanceCount;

    private static void Plant(string file, Vector3 at, int count) => Assets.Provide(file, () => new TextAsset(SceneFiles.Write(new SceneDetails
    {
        PrefabPath = "Tuft",
        DetailsList = [new TerrainPatchDetails { LocalToWorldMtxs = [.. Enumerable.Repeat(Matrix4.Translate(at), count)], AABBCenter = at, AABBExtents = Vector3.One, IdInScene = 1 }],
    })));

    private static bool Wait(GameTask<bool> task)
    {
        Assert.True(FrameLoop.RunUntil(() => task.IsDone));
        return task.Result;
    }
}
