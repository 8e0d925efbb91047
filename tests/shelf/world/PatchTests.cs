/*
 * Checks the terrain quadtree, the patches drawn for its leaves and one step of building a depth
 * pyramid. The camera is turned down to see the land and up to lose it, and frames are run
 * between, since tree and patches follow it frame by frame. The depth job needs no scene and is
 * called directly.
 */
using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Picture;
using Tovan.HizCulling;
using Tovan.Terrain;

namespace Tovan.Vantorra.Shelf.Tests;

public sealed class PatchTests : FreshWorld
{
    private readonly Transform _eye;
    private readonly SceneObject _shared;
    private readonly PatchBounds _bounds = new() { Resolution = 256, MinPatchSize = 16 };

    public PatchTests()
    {
        // There is one table per node size, with four bytes for each patch: size 256 has one patch
        // and 4 bytes, size 16 has 16 by 16 patches and 1024 bytes.
        for (int size = 16; size <= 256; size *= 2)
        {
            _bounds.PatchHeightsRaw[size] = new TextAsset(new byte[256 / size * (256 / size) * 4]);
        }

        _eye = new SceneObject("Camera") { Tag = "MainCamera" }.AddComponent<Camera>().Transform;
        // 90 degrees about X looks straight down; the tests use -90 to look at the sky.
        _eye.EulerAngles = new Vector3(90, 0, 0);
        _shared = new SceneObject("Shared");
    }

    [Fact]
    public void The_tree_refines_what_is_seen_within_one_frame_and_forgets_the_rest()
    {
        TerrainQuadTreeNew tree = new SceneObject("Land").AddComponent<TerrainQuadTreeNew>();
        (tree.Bounds, tree.TerrainSizeTS, tree.MinNodeSizeTS) = (_bounds, 256, 16);
        _eye.Position = new Vector3(8, 20, 8);
        Run(1);
        // From 256 down to 16 takes four halvings, and a single frame must do them all.
        Assert.Equal(16, tree.VisibleLeaves.Min(static n => n.Size));
        _eye.EulerAngles = new Vector3(-90, 0, 0);
        Run(1);
        Assert.Empty(tree.VisibleLeaves);
        // With nothing in sight the root has folded back into a leaf.
        Assert.Equal(NodeState.Leaf, tree.Root!.State);
    }

    [Fact]
    public void The_tree_has_a_patch_for_each_square_in_sight_stitched_to_its_coarser_neighbours()
    {
        // Mesh provider and pool are in the scene before the instancer that draws on them.
        _shared.AddComponent<PatchMeshProviderNew>();
        _shared.AddComponent<PatchInstancePoolNew>();
        TerrainQuadTreeNew tree = new SceneObject("Land").AddComponent<TerrainQuadTreeNew>();
        (tree.Bounds, tree.TerrainSizeTS, tree.MinNodeSizeTS, tree.WorldMax) = (_bounds, 256, 16, (256, 256));
        PatchInstancerNew patches = tree.SceneObject.AddComponent<PatchInstancerNew>();
        patches.BakeTextureResolution = 4;
        _eye.Position = new Vector3(8, 60, 8);
        Run(2);
        Assert.Equal(tree.VisibleLeaves.Count, patches.PatchCount);
        // From a height of 60 the leaves differ in size, so at least one must have a coarser
        // neighbour on its positive X side.
        Assert.Contains(tree.VisibleLeaves, static n => n.Transition.X is TransitionDirection.Positive or TransitionDirection.Positive2);
        _eye.EulerAngles = new Vector3(-90, 0, 0);
        Run(1);
        Assert.Equal(0, patches.PatchCount);
    }

    [Fact]
    public void Of_two_by_two_depths_the_farthest_stays_and_an_odd_column_is_not_read()
    {
        // Each Execute reduces one block: 1, 2, 5, 6 give 6 and 3, 4, 7, 8 give 8. The results
        // land from startIndex 1 on, and the 99s of the fifth column would show if they were read.
        HiZDepthGeneratorJob job = new() { srcWidth = 5, srcHeight = 2, srcDepthData = [1, 2, 3, 4, 99, 5, 6, 7, 8, 99], destDepthData = new float[2], allDepthData = new float[4], startIndex = 1 };
        job.Execute(0);
        job.Execute(1);
        Assert.Equal([0, 6, 8, 0], job.allDepthData);
    }

    private static void Run(int frames)
    {
        for (int i = 0; i < frames; i++)
        {
            FrameLoop.RunFrame(0.02);
        }
    }
}
