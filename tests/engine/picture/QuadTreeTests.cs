/*
 * Checks how the ground's quadtree divides the land into patches around a camera, and how its
 * height pages arrive. The constructor sets up a camera and a GroundRenderer. Look then prepares
 * the ground until the finest page is there below the eye, and Leaves and Below read the resulting
 * tree. Quality.Number and TerrainQuadTree.CameraSpeedFactorScale are static, so Dispose sets them
 * back after a test.
 */
using System.Numerics;
using System.Runtime.InteropServices;
using Tovan.Engine.Maths;
using Tovan.Engine.Picture;
using Tovan.Engine.Terrain;
using Tovan.Terrain;

namespace Tovan.Engine.Tests;

/// <summary>The ground is fine near the camera and coarse far away.</summary>
public sealed class QuadTreeTests : IDisposable
{
    /// <summary>
    /// Read by the field initialiser, which runs before the constructor's body sets the quality to
    /// 0, so Dispose can restore the old value.
    /// </summary>
    private readonly int _quality = Quality.Number;
    private readonly Land _land = new();
    private readonly Transform _eye;
    private readonly GroundRenderer _ground;

    public QuadTreeTests()
    {
        FrameLoop.Reset();
        Quality.Number = 0;
        _eye = new SceneObject("Camera") { Tag = "MainCamera" }.AddComponent<Camera>().Transform;
        _eye.Position = new Vector3(37, 20, -81);
        _ground = new SceneObject("Ground").AddComponent<GroundRenderer>();
        _ground.Land = _land;
    }

    public void Dispose()
    {
        Quality.Number = _quality;
        TerrainQuadTree.CameraSpeedFactorScale = 1;
        FrameLoop.Reset();
    }

    [Theory]
    [InlineData(0)]
    [InlineData(5)]
    public void The_first_picture_has_the_whole_land_once_and_so_has_a_look_back(int quality)
    {
        Quality.Number = quality;
        Look();
        Node[] ahead = Leaves();
        // A gap would make the sum smaller and an overlap larger. The products are taken as long
        // so that they cannot overflow an int.
        Assert.Equal((long)HeightPages.TerrainSize * HeightPages.TerrainSize, ahead.Sum(static n => (long)n.Area));
        Assert.Equal(4, Below(_eye.Position).Size);
        _eye.EulerAngles = new Vector3(0, 180, 0);
        Look();
        // The place lies 150 behind the first view, at z = -231, and is ahead after the half turn.
        Assert.InRange(Below(_eye.Position - new Vector3(0, 0, 150)).Size, 4, 32);
        Assert.All(Leaves(), static n => Assert.NotNull(n.Parent!.Page));
    }

    [Theory]
    [InlineData(0, 4)] // in the lessons speed does not count
    [InlineData(1, 16)]
    public void A_fast_car_has_larger_patches_around_it_on_the_same_heights(float factor, int size)
    {
        TerrainQuadTree.CameraSpeedFactorScale = factor;
        Look();
        // 5 units in 0.1 seconds are a speed of 50, kept up over 500 units.
        for (int i = 0; i < 100; i++)
        {
            _eye.Position += new Vector3(0, 0, 5);
            FrameLoop.RunFrame(0.1);
            Look();
        }

        Node below = Below(_eye.Position);
        Assert.Equal(size, below.Size);
        // Only the patches grow from 4 to 16; the page that their heights come from stays the
        // finest.
        Assert.Equal(PageTables.Cells, below.Parent!.Page!.Size);
    }

    [Fact]
    public void A_scene_that_waits_leaves_the_patches_to_others()
    {
        Look();
        _ground.SceneObject.SetActive(false);
        // With its object inactive the tree falls back to a single leaf, and the next Look has to
        // split it again.
        Assert.Single(Leaves());
        _ground.SceneObject.SetActive(true);
        Look();
        Assert.Equal(4, Below(_eye.Position).Size);
    }

    [Theory]
    [InlineData(true)] // the player has chosen another start while the map was open
    [InlineData(false)] // his car is put somewhere else
    public void Nobody_stands_in_coarse_land_after_a_jump(bool isBehindScreen)
    {
        Look();
        if (isBehindScreen)
        {
            GroundRenderer.PrepareUnseen(Vector3.UnitY, _eye.Position);
        }

        _eye.Position = new Vector3(3000, 40, -2500);
        // One call without the loop in Look: after a jump, Prepare may not return before the
        // finest page is there.
        _ground.Prepare(_land, Vector3.UnitY, _eye.Position);
        Assert.Equal(PageTables.Cells, Below(_eye.Position).Parent!.Page!.Size);
    }

    [Fact]
    public void After_a_jump_the_land_around_the_eye_comes_first()
    {
        // With one page at a time, the number built shows whether any page was made that the eye
        // did not need.
        HeightPages pages = new(_land, Vector3.UnitY) { MostAtOnce = 1 };
        Vector3 eye = new(3000, 40, -2500);
        int built = 0;
        // The count ends the loop also when pages are built in a wrong order; the check below then
        // fails.
        while (!pages.IsReadyAt(eye) && built < HeightPages.MostPages)
        {
            pages.TakeBuilt(1, (_, _) => built++);
            pages.BeginFrame();
            pages.AskAround(eye, 2);
            Thread.Sleep(1);
        }

        // One of each size.
        Assert.Equal(1 + BitOperations.Log2(HeightPages.TerrainSize / PageTables.Cells), built);
    }

    [Fact]
    public void Each_patch_knows_the_marks_that_lie_on_it()
    {
        // Both marks cover x from 30 to 34 and z from -90 to -86. The second asks for template 7,
        // while the list gets only one.
        DecalInstance[] marks = [new(0, Matrix4x4.Identity, new Rect(30, -90, 4, 4)), new(7, Matrix4x4.Identity, new Rect(30, -90, 4, 4))];
        _ground.Decals = new PatchDecals { InstancesRaw = new TextAsset(MemoryMarshal.AsBytes(marks.AsSpan()).ToArray()) };
        _ground.Decals.Templates.Add(new DecalTemplate());
        Look();
        Assert.Equal([0], Below(new Vector3(32, 0, -88)).DecalIndices);     // the other one has no template
        Assert.Empty(Below(new Vector3(70, 0, -88)).DecalIndices);
    }

    /// <summary>Until the land below the eye is there: threads build it.</summary>
    private void Look()
    {
        _ground.Prepare(_land, Vector3.UnitY, _eye.Position);
        // A tree of one leaf has no parent, and a parent may have no page yet; both give null here
        // and count as not ready.
        while (Below(_eye.Position).Parent?.Page?.Size != PageTables.Cells)
        {
            Thread.Sleep(1);
            _ground.Prepare(_land, Vector3.UnitY, _eye.Position);
        }
    }

    /// <summary>
    /// The tree sits on a child object and must be found also while that is inactive.
    /// </summary>
    private Node[] Leaves() => [.. _ground.SceneObject.GetComponentInChildren<TerrainQuadTree>(includeInactive: true)!.Leaves.Values.SelectMany(static q => q)];

    /// <summary>
    /// The lower edge belongs to a patch and the upper one does not, so a point on a shared edge
    /// has one owner. The rectangle's Y is the world's z. Single also fails on a gap or an overlap.
    /// </summary>
    private Node Below(Vector3 place) =>
        Assert.Single(Leaves(), n => place.X >= n.Rect.X && place.X < n.Rect.X + n.Rect.Width && place.Z >= n.Rect.Y && place.Z < n.Rect.Y + n.Rect.Height);
}
