using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Maths;
using Tovan.Engine.Terrain;
using Tovan.SceneObjectSystem;
using Tovan.SceneObjectSystem.Proto;

namespace Tovan.Vantorra.World;

/// <summary>Where grass and flowers stand close together: beside roads, along dry beds and in green country. Each kind is one foliage file.</summary>
internal static class Meadows
{
    private const float PatchMetres = 20;

    /// <summary>The files' names, and what grows in them.</summary>
    private static readonly Dictionary<string, Kind> s_kinds = new()
    {
        ["GrassTest_1_chang"] = new("LongGrass", 1, 38, 0.7f, 1.3f, BesideRoads: 0.5f, Green: 0.9f),
        ["GrassTest_huang"] = new("YellowGrass", 2, 34, 0.7f, 1.5f, BesideRoads: 0.9f, Green: 0.6f),
        ["ChamomileFlowersDetail02"] = new("Flowers", 3, 26, 0.8f, 1.3f, BesideRoads: 0.16f, Green: 0.55f),
        ["GrassBigDetail01"] = new("BigGrass", 4, 11, 0.8f, 1.5f, BesideRoads: 0.16f, Green: 0.45f),
    };

    private static readonly Dictionary<string, Task<byte[]>> s_files = [];
    private static Land? s_filesOf;

    public static Func<EngineObject?>? Find(string file) =>
        s_kinds.ContainsKey(Path.GetFileNameWithoutExtension(file)) ? () => new TextAsset(FileOf(Path.GetFileNameWithoutExtension(file))) : null;

    /// <summary>Starts with all files on other threads: a match asks for them one after the other.</summary>
    public static void Begin(Land land)
    {
        lock (s_files)
        {
            if (!ReferenceEquals(s_filesOf, land))
            {
                s_filesOf = land;
                foreach ((string name, Kind kind) in s_kinds)
                {
                    s_files[name] = Task.Run(() => SceneFiles.Write(Grow(land, kind)));
                }
            }
        }
    }

    private static byte[] FileOf(string name)
    {
        Begin(WorldLand.Land);
        return s_files[name].GetAwaiter().GetResult();
    }

    private static SceneDetails Grow(Land land, Kind kind)
    {
        int across = (int)(2 * WorldLand.HalfSide / PatchMetres);
        TerrainPatchDetails?[] patches = new TerrainPatchDetails?[across * across];
        Place[] pools = Array.FindAll(land.Places, static p => p.Kind == "Pool");
        Parallel.For(0, across, row =>
        {
            for (int column = 0; column < across; column++)
            {
                patches[(row * across) + column] = GrowPatch(land, pools, kind, (row * across) + column, new Vector2(column, row) * PatchMetres - new Vector2(WorldLand.HalfSide));
            }
        });
        TerrainPatchDetails[] grown = [.. patches.OfType<TerrainPatchDetails>()];
        return new SceneDetails { PrefabPath = ThingTemplates.PlantFolder + kind.Mesh, DetailsList = grown, Count = grown.Sum(static p => p.LocalToWorldMtxs!.Length) };
    }

    private static TerrainPatchDetails? GrowPatch(Land land, Place[] pools, Kind kind, int id, Vector2 corner)
    {
        Vector2 middle = corner + new Vector2(PatchMetres / 2);
        float density = Density(land, pools, kind, middle);
        if (density < 0.15f)
        {
            return null;
        }

        Random chance = new((id * 8) + kind.Seed);
        List<Matrix4> places = [];
        Vector3 low = new(float.MaxValue);
        Vector3 high = new(float.MinValue);
        for (int i = 0; i < kind.Most * density; i++)
        {
            Vector2 at = corner + (new Vector2(chance.NextSingle(), chance.NextSingle()) * PatchMetres);
            float scale = float.Lerp(kind.Smallest, kind.Largest, chance.NextSingle());
            float turn = chance.NextSingle() * MathF.Tau;
            if (land.Roads.Nearest(at.X, at.Y).Distance < 5.6f || land.IsTaken?.Invoke(at) == true)
            {
                continue;
            }

            Vector3 place = new(at.X, land.SurfaceAt(at.X, at.Y) - 0.03f, at.Y);
            places.Add(Matrix4.Trs(place, Quaternion.CreateFromAxisAngle(Vector3.UnitY, turn), new Vector3(scale)));
            low = Vector3.Min(low, place);
            high = Vector3.Max(high, place + Vector3.UnitY);
        }

        return places.Count == 0 ? null : new TerrainPatchDetails { LocalToWorldMtxs = [.. places], AABBCenter = (low + high) / 2, AABBExtents = ((high - low) / 2) + Vector3.One, IdInScene = id };
    }

    /// <summary>0 to 1, which it is beside water.</summary>
    private static float Density(Land land, Place[] pools, Kind kind, Vector2 at)
    {
        if (land.Relief is not { } relief || relief.At(at.X, at.Y) is not { Growth: > 0.3f } node)
        {
            return 0;
        }

        float clump = Land.Rise(0.02f, 0.35f, Noise.At((at.X / 70) + (kind.Seed * 17), at.Y / 70));
        float roadside = kind.BesideRoads * (1 - Land.Rise(14, 34, land.Roads.Nearest(at.X, at.Y).Distance));
        float bed = node is { Depth: > 1, Bank: > -0.5f and < 1.5f } ? 0.7f : 0;
        float green = kind.Green * MathF.Max(Land.Rise(1.2f, 1.9f, node.Growth), bed);
        return Array.Exists(pools, p => Vector2.Distance(p.At, at) < p.Size * 1.6f) ? 1 : clump * MathF.Max(roadside * MathF.Min(1, node.Growth), green);
    }

    /// <param name="Most">Plants in a full patch.</param>
    /// <param name="BesideRoads">How thick it stands there, 0 to 1.</param>
    /// <param name="Green">How thick it stands in beds and green country.</param>
    private sealed record Kind(string Mesh, int Seed, int Most, float Smallest, float Largest, float BesideRoads, float Green);
}
