using System.Numerics;
using Tovan.Engine.Maths;
using Tovan.Vantorra.World.Models;

namespace Tovan.Vantorra.World;

/// <summary>The ground that something stands on, seen from above.</summary>
/// <param name="Right">Along its width, of length 1.</param>
/// <param name="Half">Half its width and depth in metres.</param>
/// <param name="House">The kind of house, or -1.</param>
/// <param name="IsSolid">Cars don't get through.</param>
internal readonly record struct Plot(Vector2 Middle, Vector2 Right, Vector2 Half, int House = -1, bool IsSolid = false)
{
    public Vector2 Front => new(-Right.Y, Right.X);

    /// <summary>Metres by which it is wider to the right than <see cref="Half"/> says.</summary>
    public float SideBuilding => House % 2 == 1 ? Houses.SideBuilding : 0;

    public static Plot Of(Thing thing)
    {
        (float sine, float cosine) = MathF.SinCos(thing.Turn.Y * MathEx.DegreesToRadians);
        int kind = thing.Mesh[^1] - '0';
        Plot plot = new(Vectors.OnMap(thing.Place), new Vector2(cosine, -sine), new Vector2(thing.Reach / 2), IsSolid: thing.Kind.Name is "House" or "Container" or "Tower");
        return thing.Kind.Name switch
        {
            "House" => plot with { Half = new Vector2(Houses.SizeOf(kind).X, Houses.SizeOf(kind).Z) / 2, House = kind },
            "Container" => plot with { Half = new(1.3f, 3.1f) },
            "Tower" => plot with { Half = new(3.6f) },
            "Palm" or "Cactus" or "Pole" => plot with { Half = new(0.5f) },
            _ => plot,
        };
    }

    public static Plot Between(Vector2 from, Vector2 to, float halfDeep) => new((from + to) / 2, Vector2.Normalize(to - from), new(Vector2.Distance(from, to) / 2, halfDeep));

    /// <summary>What it is built of, seen from above.</summary>
    public Plot[] Boxes => SideBuilding > 0
        ? [this with { House = -1 }, new(At(new(Half.X + (SideBuilding / 2), -0.6f)), Right, new(SideBuilding / 2, Half.Y * 0.7f), IsSolid: true)]
        : [this with { House = -1 }];

    public Vector2 At(Vector2 local) => Middle + (Right * local.X) + (Front * local.Y);

    public float DistanceTo(Vector2 point)
    {
        Vector2 way = point - Middle;
        float aside = Vector2.Dot(way, Right);
        Vector2 outside = new(MathF.Max(MathF.Abs(aside) - Half.X - (aside > 0 ? SideBuilding : 0), 0), MathF.Max(MathF.Abs(Vector2.Dot(way, Front)) - Half.Y, 0));
        return outside.Length();
    }

    /// <summary>The place of it that lies nearest.</summary>
    public Vector2 Nearest(Vector2 point) =>
        At(Vector2.Clamp(new(Vector2.Dot(point - Middle, Right), Vector2.Dot(point - Middle, Front)), -Half, Half));

    /// <summary>Where its roof ends in that direction.</summary>
    public Vector2 EdgeTowards(Vector2 point)
    {
        const float inside = 0.6f;
        Vector2 way = Vector2.Normalize(point - Middle);
        float far = MathF.Min((Half.X - inside) / MathF.Max(MathF.Abs(Vector2.Dot(way, Right)), 0.01f), (Half.Y - inside) / MathF.Max(MathF.Abs(Vector2.Dot(way, Front)), 0.01f));
        return Middle + (way * far);
    }
}
