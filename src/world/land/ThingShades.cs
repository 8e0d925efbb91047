using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Maths;
using Tovan.Engine.Picture;
using Tovan.Engine.Terrain;

namespace Tovan.Vantorra.World;

/// <summary>What houses, rocks and palms look like to the sun: the ground keeps their shadows, so that they cost nothing while somebody drives.</summary>
internal static class ThingShades
{
    /// <summary>Metres; the ground's tables are too coarse for the shadow of anything narrower.</summary>
    public const float LeastHalfWidth = 1;

    /// <summary>A crown begins at this part of a palm's height, and lets some light through.</summary>
    private const float CrownFrom = 0.72f;
    private const float CrownStrength = 0.8f;

    /// <summary>Rocks are rounder than the box around them.</summary>
    private const float RockFill = 0.85f;

    /// <summary>Tells a land of them, once. Their meshes come in behind the loading screen, a few in each frame.</summary>
    public static async GameTask Measure(Land land, IReadOnlyList<Thing> things)
    {
        if (land.ShadeCasters.Length > 0)
        {
            return;
        }

        Thing[] large = [.. things.Where(static thing => HasShade(thing.Kind))];
        Dictionary<string, GameTask<Mesh?>> loads = large.Select(static thing => thing.Mesh).Distinct().ToDictionary(static mesh => mesh, static mesh => Assets.LoadAsync<Mesh>($"meshes/{mesh}"));
        Dictionary<string, Bounds> sizes = [];
        foreach ((string mesh, GameTask<Mesh?> load) in loads)
        {
            if (await load is { } shape)
            {
                sizes[mesh] = (shape.Coarser.Length > 0 ? shape.Coarser[^1] : shape).Bounds;
            }
        }

        land.ShadeCasters = [.. large.Where(thing => sizes.ContainsKey(thing.Mesh)).Select(thing => Of(thing, sizes[thing.Mesh])).Where(static shade => MathF.Min(shade.Half.X, shade.Half.Y) >= LeastHalfWidth)];
    }

    /// <summary>The sun shines through these.</summary>
    private static bool HasShade(ThingKind kind) => kind.Name is not ("Arch" or "Bridge" or "Pool" or "Bird" or "Mast" or "Fence" or "Ramp");

    private static ShadeCaster Of(Thing thing, Bounds bounds)
    {
        Vector2 half = Vectors.OnMap(bounds.Extents * thing.Scale);
        float top = thing.Place.Y + (bounds.Max.Y * thing.Scale.Y);
        (float sine, float cosine) = MathF.SinCos(thing.Turn.Y * MathEx.DegreesToRadians);
        Vector2 along = new(sine, cosine);
        bool isPalm = thing.Kind.Name == "Palm";
        if (!isPalm && !thing.Mesh.StartsWith("nature/", StringComparison.Ordinal))
        {
            return new ShadeCaster(Vectors.OnMap(thing.Place), along, half, thing.Place.Y, top, IsPillar: false);
        }

        float radius = (half.X + half.Y) / 2 * RockFill;
        return new ShadeCaster(
            Vectors.OnMap(thing.Place), along, new Vector2(radius), isPalm ? MathEx.Lerp(thing.Place.Y, top, CrownFrom) : thing.Place.Y, top, IsPillar: true, isPalm ? CrownStrength : 1);
    }
}
