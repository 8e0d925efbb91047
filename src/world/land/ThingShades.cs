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

    /// <summary>A crown begins at this part of a tree's height, and lets some light through.</summary>
    private const float CrownFrom = 0.72f;
    private const float CrownStrength = 0.8f;

    /// <summary>Parts of a large rock's height. Each throws a shadow of its own, as most rocks are far wider at their feet than above.</summary>
    private const int RockParts = 4;

    /// <summary>Metres; of lower rocks one part tells enough.</summary>
    private const float LargeRockHeight = 10;

    /// <summary>Tells a land of them, once.</summary>
    public static async GameTask Measure(Land land, IReadOnlyList<Thing> things)
    {
        if (land.ShadeCasters.Length > 0)
        {
            return;
        }

        Thing[] large = [.. things.Where(static thing => HasShade(thing.Kind))];
        Dictionary<string, Shape> shapes = await ThingShapes.Measure(large, static (_, mesh) => new Shape(mesh.Coarser.Length > 0 ? mesh.Coarser[^1] : mesh));
        land.ShadeCasters = [.. large.Where(thing => shapes.ContainsKey(thing.Mesh)).SelectMany(thing => Of(thing, shapes[thing.Mesh])).Where(static shade => MathF.Min(shade.Half.X, shade.Half.Y) >= LeastHalfWidth)];
    }

    /// <summary>The sun shines through these.</summary>
    private static bool HasShade(ThingKind kind) => kind.Name is not ("Arch" or "Bridge" or "Pool" or "Bird" or "Mast" or "Fence" or "Ramp" or "Wire" or "Paving" or "Scrub" or "Snag");

    /// <summary>A crown on a trunk.</summary>
    public static bool IsTree(ThingKind kind) => kind.Name is "Palm" or "Acacia" or "Snag";

    private static IEnumerable<ShadeCaster> Of(Thing thing, Shape shape)
    {
        Vector2 place = Vectors.OnMap(thing.Place);
        Vector2 half = Vectors.OnMap(shape.Bounds.Extents * thing.Scale);
        float top = thing.Place.Y + (shape.Bounds.Max.Y * thing.Scale.Y);
        (float sine, float cosine) = MathF.SinCos(thing.Turn.Y * MathEx.DegreesToRadians);
        Vector2 along = new(sine, cosine);
        if (IsTree(thing.Kind))
        {
            yield return new ShadeCaster(place, along, new Vector2((half.X + half.Y) / 2), MathEx.Lerp(thing.Place.Y, top, CrownFrom), top, IsPillar: true, CrownStrength);
            yield break;
        }

        if (!thing.Mesh.StartsWith("nature/", StringComparison.Ordinal))
        {
            yield return new ShadeCaster(place, along, half, thing.Place.Y, top, IsPillar: false);
            yield break;
        }

        int parts = top - thing.Place.Y > LargeRockHeight ? RockParts : 1;
        for (int i = 0; i < parts; i++)
        {
            // Near its top, or the slope at a mountain's foot would throw the shadow of a wall.
            (Vector2 low, Vector2 high) = shape.Cut(parts == 1 ? 0.5f : (i + 0.9f) / parts);
            Vector2 middle = (low + high) / 2 * Vectors.OnMap(thing.Scale);
            Vector2 wide = (high - low) / 2 * Vectors.OnMap(thing.Scale);
            yield return new ShadeCaster(
                place + (along * middle.Y) + (new Vector2(cosine, -sine) * middle.X), along, new Vector2((wide.X + wide.Y) / 2),
                MathEx.Lerp(thing.Place.Y, top, (float)i / parts), MathEx.Lerp(thing.Place.Y, top, (i + 1f) / parts), IsPillar: true);
        }
    }

    /// <summary>A mesh, and how wide it is on the map from its foot to its top.</summary>
    private sealed class Shape(Mesh mesh)
    {
        private readonly Dictionary<float, (Vector2 Low, Vector2 High)> _cuts = [];

        public Bounds Bounds => mesh.Bounds;

        /// <summary>Where the mesh begins and ends on the map, at a part of its height above the ground.</summary>
        public (Vector2 Low, Vector2 High) Cut(float part)
        {
            if (_cuts.TryGetValue(part, out (Vector2 Low, Vector2 High) known))
            {
                return known;
            }

            float height = part * Bounds.Max.Y;
            Vector2 low = new(float.MaxValue);
            Vector2 high = new(float.MinValue);
            for (int i = 0; i < mesh.IndexCount; i++)
            {
                Vector3 one = mesh.Vertices[(int)mesh.Indices[i]].Position;
                Vector3 other = mesh.Vertices[(int)mesh.Indices[i % 3 == 2 ? i - 2 : i + 1]].Position;
                if (one.Y < height != other.Y < height)
                {
                    Vector2 at = Vectors.OnMap(Vector3.Lerp(one, other, (height - one.Y) / (other.Y - one.Y)));
                    (low, high) = (Vector2.Min(low, at), Vector2.Max(high, at));
                }
            }

            return _cuts[part] = low.X <= high.X ? (low, high) : default;
        }
    }
}
