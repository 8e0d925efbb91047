using System.Numerics;
using System.Text.RegularExpressions;
using Tovan.CoreDefines.Enums;
using Tovan.Engine;
using Tovan.Engine.Physics;
using Tovan.Engine.Picture;
using Tovan.Engine.Terrain;
using Tovan.Vantorra.LogicDefines.Enums;
using Tovan.Vantorra.World.Tests.Streaming;

namespace Tovan.Vantorra.World.Tests;

/// <summary>The real desert, as a match loads it.</summary>
public sealed class DesertTests : RunningWorld
{
    [Fact]
    public void A_match_scene_loads_with_ground_to_drive_on()
    {
        SceneLoad scene = Scenes.Load("Assets/Vantorra/BundleResources/Scenes/10x10");
        Assert.True(FrameLoop.RunUntil(() => scene.IsDone));
        Streamer.SetWorldSize((10240, 10240));
        int tiles = Add(EStreamer.Normal, 1280, 1, 2, MapId.Desert_10x10_Formal.ResPath() + "/GroundTiles", "{0}_{1}_big.prefab");
        Streamer.PreloadOnPosition(tiles, new Vector3(-1900, 0, 640)).Forget();
        FrameLoop.RunFrame(0.02);
        Assert.True(PhysicsWorld.Raycast(new Vector3(-1900, 900, 640), -Vector3.UnitY, out RayHit hit, 2000));
        Assert.Equal(WorldLand.Land.SurfaceAt(-1900, 640), hit.Point.Y, 2);
    }

    [Theory]
    [InlineData("10x10/GroundTilesProcedural/0_0_big_scene_item.bytes", EStreamer.BinaryFile, 1280)]
    [InlineData("Desert_10x10_Test/GroundTilesProcedural/0_0_big_scene_item.prefab", EStreamer.Normal, 1280)]
    [InlineData("Desert_10x10_Test/TreeData/-23_-17_tree.asset", EStreamer.Tree, 128)]     // the oasis
    [InlineData("10x10_POI01/GroundTiles/0_0_big.prefab", EStreamer.Normal, 1280)]
    public void Houses_and_palms_stand_in_every_world(string zone, EStreamer kind, int size)
    {
        string folder = "Assets/Vantorra/BundleResources/" + zone[..zone.LastIndexOf('/')];
        string format = "{0}_{1}" + zone[zone.IndexOf('_', zone.IndexOf('_', zone.LastIndexOf('/')) + 1)..];
        Streamer.SetWorldSize((10240, 10240));
        int id = Add(kind, size, 0, 1, folder, format, kind == EStreamer.Tree ? "Assets/Vantorra/BundleResources/{0}" : "Assets/Vantorra/Art/{0}");
        int[] at = [.. zone[(zone.LastIndexOf('/') + 1)..].Split('_').Take(2).Select(int.Parse)];
        Streamer.PreloadOnPosition(id, new Vector3((at[0] + 0.5f) * size, 0, (at[1] + 0.5f) * size)).Forget();
        FrameLoop.RunFrame(0.02);
        Assert.True(SceneObject.FindComponents<MeshRenderer>().Length > 3);
        Assert.True(SceneObject.FindComponents<Collider>().Length > 3);
    }

    [Theory]
    [InlineData("Amberwell")]
    [InlineData("Dustgate")]
    [InlineData("Windrest")]
    public void The_streets_of_a_town_stay_free(string name)
    {
        _ = WorldLand.Things;
        Land land = WorldLand.Land;
        Place town = land.Places.Single(place => place.Name == name);
        Vector2[] streets = [.. land.Roads.Roads.Where(static road => !road.Road.IsTrack).SelectMany(static road => road.Points).Where(point => Vector2.Distance(point, town.At) < town.Size)];
        Assert.True(streets.Length > 50);
        foreach (Vector2 aside in (ReadOnlySpan<Vector2>)[default, new(3, 0), new(-3, 0), new(0, 3), new(0, -3)])
        {
            Assert.DoesNotContain(streets, point => land.IsTaken!(point + aside));
        }
    }

    [Fact]
    public void No_rock_no_tree_and_no_board_stands_on_a_road()
    {
        const float lane = 4;
        Thing[] solid = [.. WorldLand.Things.Where(static thing => thing.Mesh.StartsWith("nature/", StringComparison.Ordinal) && thing.Kind.Solid != SolidShape.None && thing.Kind.Name != "Arch")];
        Assert.True(solid.Length > 1000);
        Assert.DoesNotContain(solid.Concat(WorldLand.Things.Where(static thing => thing.Kind.Name == "Billboard")), static thing => WorldLand.Land.Roads.Nearest(thing.Place.X, thing.Place.Z).Distance < lane + (thing.Reach / 2));
    }

    /// <summary>Where front and back lie at the same place, whoever touches one is pushed through the other, and hangs there.</summary>
    [Fact]
    public void What_cars_run_into_has_a_thickness()
    {
        IEnumerable<string> things = WorldLand.Things.Select(static thing => thing.Mesh).Distinct().Where(static mesh => ThingKind.Of(mesh).Solid == SolidShape.Mesh);
        IEnumerable<string> placed = Directory.GetFiles(Assets.ContentFolder!, "*.xml", SearchOption.AllDirectories)
            .SelectMany(static file => Regex.Matches(File.ReadAllText(file), "<MeshCollider mesh=\"meshes/([^\"]+)\"")).Select(static match => match.Groups[1].Value);
        string[] all = [.. things.Union(placed)];
        Assert.True(all.Length > 8);
        Assert.All(all, static name =>
        {
            Mesh mesh = Assets.Load<Mesh>($"meshes/{name}")!;
            
            HashSet<(Vector3, Vector3)> edges = [];
            int shared = 0;
            for (int i = 0; i < mesh.IndexCount; i++)
            {
                int next = i % 3 == 2 ? i - 2 : i + 1;
                shared += edges.Add((mesh.Vertices[(int)mesh.Indices[i]].Position, mesh.Vertices[(int)mesh.Indices[next]].Position)) ? 0 : 1;
            }

            // Some parts meet at an edge; two skins share nearly all of theirs.
            Assert.True(shared * 20 < mesh.IndexCount, $"{name}: {shared} of {mesh.IndexCount} edges");
        });
    }

    [Fact]
    public void The_guide_begins_on_solid_ground()
    {
        // Its world is seven tiles wide, so their borders lie elsewhere.
        Vector3 start = new(935, 0, 2247);
        Streamer.SetWorldSize((8960, 8960));
        int tiles = Add(EStreamer.Normal, 1280, 1, 2, "Assets/Vantorra/BundleResources/Guide/GroundTiles", "{0}_{1}_big.prefab");
        Streamer.PreloadOnPosition(tiles, start).Forget();
        FrameLoop.RunFrame(0.02);
        Assert.True(PhysicsWorld.Raycast(start + (Vector3.UnitY * 900), -Vector3.UnitY, out RayHit hit, 2000));
        Assert.Equal(WorldLand.Land.SurfaceAt(start.X, start.Z), hit.Point.Y, 2);
    }
}
