/*
 * Builds desert trees and scrub as meshes, in levels from fine to coarse that WithCoarser joins
 * into one. Apart from the farthest scrub, a level seeds its own Random with a fixed number, so a
 * later call gives the same shape. Limb, Crown and Cushion make the parts: they loft rings of
 * points into the level's MeshBuilder, having noted its Mark, and then turn the faces added since
 * that mark away from a point inside the part. Trunks and cushions begin below height 0, so their
 * lower ends are hidden in the ground.
 */
using System.Numerics;
using Tovan.Engine.Picture;
using static Tovan.Vantorra.World.Models.Handwork;

namespace Tovan.Vantorra.World.Models;

/// <summary>What grows where there is just enough water: umbrella trees, dead ones, and low scrub. The origin lies on the ground.</summary>
public static class Trees
{
    private static readonly Paint s_bark = new(0x7A5A42, 0.9f);
    private static readonly Paint s_bleached = new(0xA08A72, 0.95f);
    private static readonly Paint s_crownLight = new(0x8C9A4E, 0.85f);
    private static readonly Paint s_crown = new(0x6E8040, 0.85f);
    private static readonly Paint s_crownShade = new(0x4F6234, 0.9f);
    private static readonly Paint[] s_scrub = [new(0x8E8F5C, 0.9f), new(0x7B7F4C, 0.9f), new(0xA39A62, 0.9f)];

    /// <summary>A trunk that forks below flat crowns, six metres high and seven wide.</summary>
    public static Mesh Acacia() => WithCoarser(Acacia(10, true), Acacia(7, true), Acacia(5, false));

    /// <summary>
    /// The two finer levels fork at 2.1 into three branches. The coarsest runs a three-sided trunk
    /// up to 4.9 instead, among the crowns at 4.3, 4.8 and 5.3, so that they do not float. The
    /// highest crown ends at 5.3 + 0.62, about 5.9.
    /// </summary>
    private static Mesh Acacia(int sides, bool hasBranches)
    {
        Random chance = new(1);
        MeshBuilder b = new();
        Vector3 fork = new(0.3f * (chance.NextSingle() - 0.5f), 2.1f, 0);
        Limb(b, new(0, -0.4f, 0), hasBranches ? fork : new(fork.X, 4.9f, 0), 0.32f, 0.24f, hasBranches ? 6 : 3, s_bark);
        // The crowns stand a third of a turn apart, shifted by up to one radian, so two of them
        // keep at least 1.09 radians between them.
        for (int i = 0; i < 3; i++)
        {
            (float sine, float cosine) = MathF.SinCos((i * MathF.Tau / 3) + chance.NextSingle());
            float away = 1.35f + (0.6f * chance.NextSingle());
            Vector3 top = new(cosine * away, 4.3f + (0.5f * i), sine * away);
            if (hasBranches)
            {
                // The branch ends at the crown's own origin, which lies between the crown's rings
                // at -0.22 and 0.62, so its tip is hidden in the leaves.
                Limb(b, fork, top, 0.2f, 0.1f, 4, s_bark);
            }

            Crown(b, top, 2.1f + (0.5f * chance.NextSingle()), sides, chance);
        }

        return b.Build(50);
    }

    /// <summary>Bare branches that the sun has bleached, five metres high.</summary>
    public static Mesh Snag()
    {
        Mesh Level(int sides, bool isFine)
        {
            Random chance = new(2);
            MeshBuilder b = new();
            Vector3 bend = new(0.35f, 1.7f, 0.1f);
            Vector3 fork = new(0.2f, 3, -0.15f);
            Limb(b, new(0, -0.4f, 0), bend, 0.27f, 0.19f, sides, s_bleached);
            Limb(b, bend, fork, 0.19f, 0.13f, sides, s_bleached);
            for (int i = 0; i < 4; i++)
            {
                (float sine, float cosine) = MathF.SinCos(i * 1.7f);
                // The first branch leaves the trunk a tenth of the way from bend to fork, at
                // height 1.83; the other three leave from the fork.
                Vector3 from = Vector3.Lerp(bend, fork, i == 0 ? 0.1f : 1);
                Vector3 elbow = from + new Vector3(cosine * 0.8f, 0.7f + (0.5f * chance.NextSingle()), sine * 0.8f);
                // Drawn even where isFine is false: the coarse level then uses up as many random
                // numbers as the fine one, and its elbows stay in the same places.
                Vector3 end = elbow + new Vector3(cosine * 0.35f, 0.9f + (0.4f * chance.NextSingle()), sine * 0.5f);
                Limb(b, from, elbow, 0.1f, 0.07f, 3, s_bleached);
                if (isFine)
                {
                    Limb(b, elbow, end, 0.07f, 0.015f, 3, s_bleached);
                    Limb(b, elbow, elbow + new Vector3(-sine * 0.8f, 0.5f, cosine * 0.8f), 0.05f, 0.015f, 3, s_bleached);
                }
            }

            return b.Build(50);
        }

        return WithCoarser(Level(6, true), Level(3, false));
    }

    /// <summary>Low cushions that belong together, five metres across and lower than a wheel: cars drive over them.</summary>
    public static Mesh Scrub()
    {
        Mesh Level(int sides, int cushions)
        {
            Random chance = new(2);
            MeshBuilder b = new();
            for (int i = 0; i < 7; i++)
            {
                (float sine, float cosine) = MathF.SinCos(i * 2.4f);
                // The square root spreads the cushions evenly over the area, and steps of 2.4
                // radians, close to the golden angle, keep neighbours from lining up. Cushion 0
                // lies at the origin, cushion 6 between 1.86 and 2.79 away.
                float away = 0.95f * MathF.Sqrt(i) * (0.8f + (0.4f * chance.NextSingle()));
                float wide = 0.75f - (0.07f * i) + (0.15f * chance.NextSingle());
                // Only the last and smallest cushions are left out, so the draw skipped here comes
                // after those of the cushions that stay. These match between the levels with 7, 6
                // and 3.
                if (i < cushions)
                {
                    Cushion(b, new(cosine * away, -0.08f, sine * away), new(wide, 0.62f * wide, wide), sides, s_scrub[i % s_scrub.Length], chance.Next(9));
                }
            }

            return b.Build(60);
        }

        // From afar one cushion stands for all.
        MeshBuilder far = new();
        Cushion(far, new(0.3f, -0.08f, 0), new(1.5f, 0.4f, 1.2f), 4, s_scrub[0], 0);
        return WithCoarser(Level(8, 7), Level(5, 6), Level(4, 3), far.Build(60));
    }

    /// <summary>Round, thinner at its end.</summary>
    private static void Limb(MeshBuilder b, Vector3 from, Vector3 to, float thick, float thin, int sides, Paint paint)
    {
        Vector3 along = Vector3.Normalize(to - from);
        // The two directions right and ahead span the plane across the limb. The helper vector is
        // oblique so that upright limbs work too; a limb parallel to it, or one of no length,
        // would have no direction to normalise.
        Vector3 right = Vector3.Normalize(Vector3.Cross(along, new Vector3(0.3f, 0.1f, 1)));
        Vector3 ahead = Vector3.Cross(right, along);
        Vector3[] Ring(Vector3 at, float radius) => [.. Enumerable.Range(0, sides).Select(i => at + (((right * MathF.Cos(i * MathF.Tau / sides)) + (ahead * MathF.Sin(i * MathF.Tau / sides))) * radius))];
        int mark = b.Mark;
        b.Loft([Ring(from, thick), Ring(to, thin)], true, (_, _) => paint);
        b.TurnOutward(mark, (from + to) / 2);
    }

    /// <summary>A flat dome of leaves with a dark underside.</summary>
    private static void Crown(MeshBuilder b, Vector3 at, float radius, int sides, Random chance)
    {
        // Drawn once and shared by the four rings, so that a bulge runs up the whole crown. With
        // radius 2.4 the widest ring varies between 1.97 and 2.83.
        float[] rough = [.. Enumerable.Range(0, sides).Select(_ => 0.82f + (0.36f * chance.NextSingle()))];
        Vector3[] Ring(float y, float wide) => [.. Enumerable.Range(0, sides).Select(i => at + new Vector3(MathF.Cos(i * MathF.Tau / sides) * radius * wide * rough[i], y, MathF.Sin(i * MathF.Tau / sides) * radius * wide * rough[i]))];
        int mark = b.Mark;
        // Band 0, from the narrow lowest ring out to the widest, is the shaded underside. Above
        // it, one face in three is light.
        b.Loft([Ring(-0.22f, 0.35f), Ring(0, 1), Ring(0.42f, 0.72f), Ring(0.62f, 0.3f)], true, static (ring, corner) => ring == 0 ? s_crownShade : (ring + corner) % 3 == 0 ? s_crownLight : s_crown, startCap: true, endCap: true);
        b.TurnOutward(mark, at + new Vector3(0, 0.1f, 0));
    }

    private static void Cushion(MeshBuilder b, Vector3 at, Vector3 radii, int sides, Paint paint, int turn)
    {
        Vector3[] Ring(float y, float wide, float twist) => [.. Enumerable.Range(0, sides).Select(i =>
        {
            (float sine, float cosine) = MathF.SinCos(((i + twist) * MathF.Tau / sides) + turn);
            // The outline steps through 1, 0.84 and 0.68 of the radius. As turn shifts this
            // pattern and also rotates the cushion by whole radians, cushions with the same number
            // of sides still look different.
            float rough = 1 - (0.16f * ((i + turn) % 3));
            return at + (new Vector3(cosine * wide * rough, y, sine * wide * rough) * radii);
        })];
        int mark = b.Mark;
        // Only the top is capped: the lowest ring lies underground.
        b.Loft([Ring(-0.1f, 0.8f, 0), Ring(0.45f, 1, 0.3f), Ring(0.95f, 0.45f, 0.6f)], true, (_, _) => paint, endCap: true);
        b.TurnOutward(mark, at);
    }
}
