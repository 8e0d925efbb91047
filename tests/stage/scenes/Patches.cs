using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Maths;
using Tovan.Engine.Picture;
using Tovan.Terrain;
using Tovan.Vantorra.World;

namespace Tovan.Stage.Scenes;

/// <summary>The patches that the ground consists of, each in a box whose colour tells its size: PAGES tells that of the page it is drawn from instead, SHAPE how steep the land is. SECOND shows the patches of the second tree, and LAYERS covers them with two kinds of ground.</summary>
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
        if (IsWanted("SECOND") || IsWanted("LAYERS"))
        {
            AddSecond();
            return;
        }

        SceneObject ground = new("Ground");
        ground.AddComponent<GroundRenderer>().Land = WorldLand.Land;
        if (IsWanted("SHAPE"))
        {
            ground.AddComponent<BuiltinTerrainPreview>();
            return;
        }

        ground.AddComponent<TerrainQuadTreeVisualizer>().Content = IsWanted("PAGES") ? TerrainQuadTreeVisualizer.VisualContent.Texture : TerrainQuadTreeVisualizer.VisualContent.Mesh;
    }

    private static bool IsWanted(string name) => Environment.GetEnvironmentVariable(name) is not null;

    private static void AddSecond()
    {
        SceneObject shared = new("Shared", typeof(PatchMeshProviderNew), typeof(PatchInstancePoolNew));
        SceneObject terrain = new("Terrain");
        terrain.Transform.Position = new Vector3(-WorldLand.HalfSide, Lowest, -WorldLand.HalfSide);
        TerrainQuadTreeNew second = terrain.AddComponent<TerrainQuadTreeNew>();
        second.Bounds = PatchBounds.Of(WorldLand.Land, new Vector2(-WorldLand.HalfSide), Spacing, 1024, 16, Lowest);

        // A node's size counts in samples, distances in metres.
        (second.ScaleWS, second.WorldMax, second.ExpectedSizeScale) = (new Vector2(Spacing), (1024, 1024), 1 / (Spacing * Spacing * 4));
        terrain.AddComponent<PatchInstancerNew>();
        if (IsWanted("LAYERS"))
        {
            LayerSettings kinds = new() { Resolution = 64, Layers = [new() { Tint = Colour.Parse("#D9A878") }, new() { Tint = Colour.Parse("#8E4A38") }] };
            TerrainLayers layers = shared.AddComponent<TerrainLayers>();
            (layers.RgbsArray, layers.LayerProperties) = (kinds.StackColours(), [new(), new()]);
            terrain.AddComponent<TerrainRenderer>();
        }
    }
}
