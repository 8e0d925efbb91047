using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Maths;
using Tovan.Engine.Picture;
using Tovan.Terrain;
using Tovan.Vantorra.World;

namespace Tovan.Stage.Scenes;

/// <summary>The terrain as patches of a quadtree with painted pages, which the matches do without: PACKED lets the graphics card pack the pages, SECOND shows those of the second tree, BOXES tells the sizes of its patches, LAYERS covers all with two kinds of ground, GROUND shows the ground of the matches in their place, to compare the cost, and SHAPE how steep that is.</summary>
public sealed class Patches : StageScene
{
    private const float Spacing = 10;
    private const float Lowest = -100;

    public override void Build()
    {
        SceneObject.Instantiate(Assets.Load<SceneObject>("world/Evening")!);
        SceneObject eye = new("Camera") { Tag = "MainCamera" };
        eye.AddComponent<Camera>();
        eye.Transform.SetPose(new Vector3(-1400, WorldLand.Land.SurfaceAt(-1400, 1500) + 30, 1500), Engine.Maths.Rotations.FromEuler(6, 60, 0));
        eye.AddComponent<World.Flight>();
        eye.AddComponent<Performance>();
        if (Environment.GetEnvironmentVariable("GROUND") is not null)
        {
            new SceneObject("Ground").AddComponent<GroundRenderer>().Land = WorldLand.Land;
            return;
        }

        if (Environment.GetEnvironmentVariable("SHAPE") is not null)
        {
            SceneObject ground = new("Ground", typeof(GroundRenderer), typeof(BuiltinTerrainPreview));
            ground.GetComponent<GroundRenderer>()!.Land = WorldLand.Land;
            return;
        }

        Vector2 corner = new(-WorldLand.HalfSide);
        SceneObject shared = new("Shared");
        shared.AddComponent<RuntimeVirtualTexture>().CompressTexture = Environment.GetEnvironmentVariable("PACKED") is not null;
        shared.AddComponent<ResolutionScaler>();
        shared.AddComponent<PatchMeshProvider>();
        shared.AddComponent<PatchInstancePool>();
        SceneObject terrain = new("Terrain");
        terrain.Transform.Position = new Vector3(corner.X, Lowest, corner.Y);
        PatchBounds bounds = PatchBounds.Of(WorldLand.Land, corner, Spacing, 1024, 16, Lowest);
        if (Environment.GetEnvironmentVariable("SECOND") is not null)
        {
            TerrainQuadTreeNew second = terrain.AddComponent<TerrainQuadTreeNew>();
            (second.Bounds, second.ScaleWS, second.WorldMax, second.ExpectedSizeScale) = (bounds, new Vector2(Spacing), (1024, 1024), 1 / (Spacing * Spacing * 4));
            terrain.AddComponent<PatchInstancerNew>();
            return;
        }

        TerrainQuadTree tree = terrain.AddComponent<TerrainQuadTree>();
        tree.Bounds = bounds;
        tree.MinNodeSizeTS = 16;
        tree.ScaleWS = new Vector2(Spacing);
        tree.PatchResolution = 32;
        tree.WorldMax = (1024, 1024);

        // A node's size counts in samples, distances in metres.
        tree.ExpectedSizeScale = 1 / (Spacing * Spacing * 4);
        terrain.AddComponent<PatchInstancer>();
        if (Environment.GetEnvironmentVariable("BOXES") is not null)
        {
            terrain.AddComponent<TerrainQuadTreeVisualizer>();
        }

        if (Environment.GetEnvironmentVariable("LAYERS") is not null)
        {
            LayerSettings kinds = new() { Resolution = 64, Layers = [new() { Tint = Colour.Parse("#D9A878") }, new() { Tint = Colour.Parse("#8E4A38") }] };
            TerrainLayers layers = shared.AddComponent<TerrainLayers>();
            (layers.RgbsArray, layers.LayerProperties) = (kinds.StackColours(), [new(), new()]);
            terrain.AddComponent<TerrainRenderer>();
        }
    }
}
