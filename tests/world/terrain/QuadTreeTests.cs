using System.Numerics;
using System.Runtime.InteropServices;
using Tovan.Engine;
using Tovan.Engine.Maths;
using Tovan.Engine.Picture;
using Tovan.Terrain;

namespace Tovan.Vantorra.World.Tests.Terrain;

/// <summary>The terrain is fine near the camera and coarse far away, and every patch knows its coarser neighbours.</summary>
public sealed class QuadTreeTests : FreshWorld
{
    private readonly Transform _eye;
    private readonly TerrainQuadTree _tree;
    private readonly RuntimeVirtualTexture _pages;

    public QuadTreeTests()
    {
        PatchBounds bounds = new() { Resolution = 256, MinPatchSize = 16 };
        for (int size = 16; size <= 256; size *= 2)
        {
            bounds.PatchHeightsRaw[size] = new TextAsset(new byte[256 / size * (256 / size) * 4]);
        }

        _eye = new SceneObject("Camera") { Tag = "MainCamera" }.AddComponent<Camera>().Transform;
        _eye.SetPose(new Vector3(8, 300, 8), Engine.Maths.Rotations.FromEuler(90, 0, 0));
        SceneObject holder = new("Terrain");
        _pages = new SceneObject("Pages").AddComponent<RuntimeVirtualTexture>();
        _pages.TextureResolution = 4;
        _tree = holder.AddComponent<TerrainQuadTree>();
        _tree.Bounds = bounds;
        _tree.MinNodeSizeTS = 16;
        _tree.MaxNodeSizeTS = _tree.TerrainSizeTS = 256;
        _tree.WorldMax = (256, 256);
        _tree.PatchResolution = 32;
        TerrainQuadTree.CameraSpeedFactorScale = 0;
    }

    public override void Dispose()
    {
        TerrainQuadTree.CameraSpeedFactorScale = 1;
        base.Dispose();
    }

    [Fact]
    public void Patches_cover_the_land_once_and_are_smallest_below_the_camera()
    {
        Run(3);
        Assert.Equal([256], Sizes());     // from high above one patch will do
        _eye.Position = new Vector3(8, 20, 8);
        Run(20);
        Assert.Equal(256 * 256, Leaves().Sum(static n => n.Area));
        Assert.Equal(16, Leaves().Where(static n => n.Rect.X <= 8 && n.Rect.Y <= 8).MinBy(static n => n.Size)!.Size);
        _eye.Position = new Vector3(8, 900, 8);
        Run(20);
        Assert.Equal([256], Sizes());
    }

    [Fact]
    public void A_page_that_comes_back_is_not_painted_again()
    {
        _eye.Position = new Vector3(8, 20, 8);
        Run(20);
        int painted = _pages.BakeCount;
        _eye.Position = new Vector3(8, 900, 8);
        Run(20);
        _eye.Position = new Vector3(8, 20, 8);
        Run(20);
        Assert.Equal(painted, _pages.BakeCount);
    }

    [Fact]
    public void Marks_are_painted_into_the_pages_that_they_lie_on()
    {
        Mesh square = new();
        square.SetGeometry([At(0, 0), At(1, 0), At(0, 1), At(1, 1)], [0, 2, 1, 1, 2, 3]);
        DecalInstance[] marks = [new(0, Matrix4x4.CreateScale(128), new Rect(0, 0, 128, 128)), new(7, Matrix4x4.Identity, default)];
        PatchDecals decals = new() { InstancesRaw = new TextAsset(MemoryMarshal.AsBytes(marks.AsSpan()).ToArray()) };
        decals.Templates.Add(new DecalTemplate { Mesh = square });
        _tree.Decals = decals;
        Run(1);
        byte[] page = _pages.PhysicalTextures_0[_tree.Root!.PhysicalTextureIndex].ReadPixels();
        Assert.Equal([0, 0, 0, 255], page[..4]);
        Assert.NotEqual(0, page[^4]);
        Assert.Equal([0], _tree.Root.DecalIndices);     // the other one has no template

        static Vertex At(float x, float z) => new() { Position = new Vector3(x, 0, z), Colour = 0xFF000000 };
    }

    private static void Run(int frames)
    {
        for (int i = 0; i < frames; i++)
        {
            FrameLoop.RunFrame(0.02);
        }
    }

    private IEnumerable<Node> Leaves() => _tree.Leaves.Values.SelectMany(static q => q);

    private int[] Sizes() => [.. Leaves().Select(static n => n.Size)];
}
