using System.Numerics;
using Tovan.Engine.Maths;
using Tovan.Engine.Picture;

namespace Tovan.Vantorra.World.Models;

/// <summary>What games in the open are played with. Origins lie on the ground, fronts look along z.</summary>
public static class Playground
{
    private static readonly Paint s_white = new(0xF4F1E8, 0.45f, 0.15f);
    private static readonly Paint s_dark = new(0x1E2126, 0.7f, 0.1f);
    private static readonly Paint s_steel = new(0x8B939B, 0.4f, 0.35f);
    private static readonly Paint s_red = new(0xD8362A, 0.45f, 0.15f);
    private static readonly Paint s_line = new(0xF1ECDD, 0.8f);

    /// <summary>Takes the tint of whoever shows it.</summary>
    private static readonly Paint s_lamp = new(0xFFFFFF, 0.4f, 0, 0.6f);

    /// <summary>A level floor with slopes all round that reach into the ground.</summary>
    /// <param name="apron">Metres that each slope is long; it falls a quarter of that.</param>
    public static Mesh Floor(float width, float length, float apron, Colour colour)
    {
        MeshBuilder b = new();
        Paint floor = new(colour, 0.9f);
        Paint slope = new(new Colour(colour.R * 0.85f, colour.G * 0.85f, colour.B * 0.85f), 0.95f);
        Vector3[] Ring(float outward, float y) => [new((width / 2) + outward, y, (length / 2) + outward), new((-width / 2) - outward, y, (length / 2) + outward), new((-width / 2) - outward, y, (-length / 2) - outward), new((width / 2) + outward, y, (-length / 2) - outward)];
        Vector3[] top = Ring(0, 0);
        Vector3[] foot = Ring(apron, apron * -0.25f);
        int mark = b.Mark;
        b.Add(floor, top);
        for (int i = 0; i < 4; i++)
        {
            b.Add(slope, top[i], top[(i + 1) % 4], foot[(i + 1) % 4], foot[i]);
        }

        b.TurnOutward(mark, new Vector3(0, -50, 0));
        return b.Build(2);
    }

    /// <summary>A level surface of a metre's radius.</summary>
    public static Mesh Disc(int corners)
    {
        MeshBuilder b = new();
        int mark = b.Mark;
        b.Add(s_white, [.. Enumerable.Range(0, corners).Select(i => new Vector3(MathF.Cos(i * MathF.Tau / corners), 0, MathF.Sin(i * MathF.Tau / corners)))]);
        b.TurnOutward(mark, new Vector3(0, -50, 0));
        return b.Build(2);
    }

    /// <summary>Lines painted on a floor, each from one point to another.</summary>
    public static Mesh Lines(Vector4[] lines, float width)
    {
        MeshBuilder b = new();
        foreach (Vector4 line in lines)
        {
            Vector3 from = new(line.X, 0, line.Y);
            Vector3 to = new(line.Z, 0, line.W);
            Vector3 along = Vector3.Normalize(to - from) * (width / 2);
            Vector3 aside = new(along.Z, 0, -along.X);
            int mark = b.Mark;
            b.Add(s_line, from - along - aside, from - along + aside, to + along + aside, to + along - aside);
            b.TurnOutward(mark, new Vector3(0, -50, 0));
        }

        return b.Build(2);
    }

    /// <summary>One metre high.</summary>
    public static Mesh Pin()
    {
        MeshBuilder b = new() { Place = Matrix4x4.CreateRotationZ(MathF.PI / 2) };
        ReadOnlySpan<Vector2> profile = [new(0, 0.001f), new(0, 0.1f), new(0.12f, 0.155f), new(0.3f, 0.175f), new(0.46f, 0.14f), new(0.6f, 0.09f), new(0.66f, 0.078f), new(0.72f, 0.08f), new(0.78f, 0.09f), new(0.88f, 0.095f), new(0.96f, 0.07f), new(1, 0.001f)];
        int mark = b.Mark;
        b.Turn(profile, 14, static piece => piece is 5 or 7 ? s_red : s_white);
        b.TurnOutward(mark, static at => new Vector3(at.X, 0, 0));
        return b.Build(40);
    }

    /// <summary>A football; its origin is its middle, its radius a metre.</summary>
    public static Mesh Ball()
    {
        MeshBuilder b = new();
        const int rings = 10;
        const int corners = 20;
        List<Vector3[]> skin = [];
        for (int i = 0; i <= rings; i++)
        {
            (float sine, float cosine) = MathF.SinCos(i * MathF.PI / rings);
            skin.Add([.. Enumerable.Range(0, corners).Select(j => new Vector3(MathF.Max(sine, 0.001f) * MathF.Cos(j * MathF.Tau / corners), cosine, MathF.Max(sine, 0.001f) * MathF.Sin(j * MathF.Tau / corners)))]);
        }

        int mark = b.Mark;
        b.Loft(skin, true, static (ring, corner) => ring is 0 or rings - 1 || (ring is 3 or 6 && (corner + (ring == 3 ? 0 : 2)) % 4 < 2) ? s_dark : s_white);
        b.TurnOutward(mark, Vector3.Zero);
        return b.Build(40);
    }

    /// <summary>A goal that opens towards z.</summary>
    public static Mesh Goal(float width, float height, float depth)
    {
        MeshBuilder b = new();
        foreach (float side in (ReadOnlySpan<float>)[-0.5f, 0.5f])
        {
            b.Box(new Vector3(side * width, height / 2, 0), new Vector3(0.5f, height, 0.5f), 0.08f, s_white);
            b.Box(new Vector3(side * width, height * 0.4f, -depth), new Vector3(0.3f, height * 0.8f, 0.3f), 0.05f, s_steel);
            b.Box(new Vector3(side * width, height * 0.8f, -depth / 2), new Vector3(0.2f, 0.2f, depth), 0.03f, s_steel);
        }

        b.Box(new Vector3(0, height, 0), new Vector3(width + 0.5f, 0.5f, 0.5f), 0.08f, s_white);
        for (float x = (-width / 2) + 1; x < width / 2; x++)
        {
            b.Box(new Vector3(x, height * 0.4f, -depth), new Vector3(0.07f, height * 0.8f, 0.07f), 0.01f, s_steel);
        }

        for (float y = 0.6f; y < height * 0.82f; y++)
        {
            b.Box(new Vector3(0, y, -depth), new Vector3(width, 0.07f, 0.07f), 0.01f, s_steel);
        }

        return b.Build(24);
    }

    /// <summary>Two masts with a banner across the way.</summary>
    /// <param name="isChequered">For start and finish; else the banner takes the tint of whoever shows it.</param>
    public static Mesh Gate(float width, float height, bool isChequered)
    {
        MeshBuilder b = new();
        foreach (float x in (ReadOnlySpan<float>)[-width / 2, width / 2])
        {
            b.Box(new Vector3(x, height / 2, 0), new Vector3(0.5f, height + 1, 0.5f), 0.06f, s_dark);
            b.Box(new Vector3(x, 0.3f, 0), new Vector3(1.2f, 0.8f, 1.2f), 0.1f, s_red);
        }

        if (!isChequered)
        {
            b.Box(new Vector3(0, height, 0), new Vector3(width, 0.9f, 0.3f), 0.05f, s_lamp);
            return b.Build(24);
        }

        const float square = 0.7f;
        int columns = (int)(width / square);
        for (int i = 0; i < columns * 3; i++)
        {
            Vector3 at = new(((i / 3) - ((columns - 1) / 2f)) * width / columns, height + (((i % 3) - 1) * square), 0);
            b.Box(at, new Vector3(width / columns, square, 0.3f), 0.01f, i / 3 % 2 == i % 3 % 2 ? s_lamp : s_dark);
        }

        return b.Build(24);
    }

    /// <summary>A ring to drive through, its foot in the ground. Half of it are lamps, in the tint of whoever shows it.</summary>
    public static Mesh Portal(float radius, float middle)
    {
        const int pieces = 32;
        MeshBuilder b = new();
        Vector3 size = new(radius * MathF.Tau / pieces * 1.04f, 0.8f, 1.1f);
        for (int i = 0; i < pieces; i++)
        {
            float turn = i * MathF.Tau / pieces;
            if (middle + (radius * MathF.Cos(turn)) > -0.8f)
            {
                b.Place = Matrix4x4.CreateRotationZ(turn) * Matrix4x4.CreateTranslation(0, middle, 0);
                b.Box(new Vector3(0, radius, 0), i % 2 == 0 ? size : size * 0.8f, 0.08f, i % 2 == 0 ? s_dark : s_lamp);
            }
        }

        return b.Build(24);
    }

    /// <summary>A camera on a post that looks at those who come against z.</summary>
    public static Mesh SpeedTrap()
    {
        MeshBuilder b = new();
        b.Box(new Vector3(0, 2, 0), new Vector3(0.35f, 4, 0.35f), 0.05f, s_steel);
        b.Box(new Vector3(0, 4.4f, 0), new Vector3(1.3f, 1.1f, 1.6f), 0.12f, new Paint(0xF2B21C, 0.45f, 0.2f));
        b.Box(new Vector3(0, 4.4f, 0.82f), new Vector3(0.6f, 0.6f, 0.15f), 0.1f, s_dark);
        b.Box(new Vector3(0, 5.1f, 0.4f), new Vector3(0.9f, 0.25f, 0.4f), 0.05f, s_lamp);
        return b.Build(24);
    }

    /// <summary>The board that says "park here".</summary>
    public static Mesh ParkingSign()
    {
        MeshBuilder b = new();
        Paint blue = new(0x1F66C8, 0.5f, 0.1f);
        b.Box(new Vector3(0, 4.5f, 0), new Vector3(0.5f, 9, 0.5f), 0.06f, s_steel);
        b.Box(new Vector3(0, 11, 0), new Vector3(6, 6, 0.5f), 0.4f, blue);
        foreach (float z in (ReadOnlySpan<float>)[-0.28f, 0.28f])
        {
            // Whoever looks at the front looks against z and has x on his left.
            float right = z > 0 ? -1 : 1;
            b.Box(new Vector3(right * -1, 11, z), new Vector3(0.8f, 4, 0.1f), 0.04f, s_lamp);
            b.Box(new Vector3(right * 0.2f, 12.6f, z), new Vector3(2, 0.8f, 0.1f), 0.04f, s_lamp);
            b.Box(new Vector3(right * 0.2f, 10.9f, z), new Vector3(2, 0.8f, 0.1f), 0.04f, s_lamp);
            b.Box(new Vector3(right * 1.2f, 11.75f, z), new Vector3(0.8f, 2.1f, 0.1f), 0.04f, s_lamp);
        }

        return b.Build(24);
    }

    /// <summary>The edge of a place for one car, to be seen from afar.</summary>
    public static Mesh LotLamps(float width, float length)
    {
        MeshBuilder b = new();
        foreach (float side in (ReadOnlySpan<float>)[-0.5f, 0.5f])
        {
            b.Box(new Vector3(side * width, 0.06f, 0), new Vector3(0.3f, 0.1f, length), 0.02f, s_lamp);
            b.Box(new Vector3(0, 0.06f, side * length), new Vector3(width, 0.1f, 0.3f), 0.02f, s_lamp);
        }

        return b.Build(24);
    }

    /// <summary>A looping: in along z at the left, once over the top, out at the right. It is narrow at the top and wide below, so that nobody is pressed through his springs.</summary>
    /// <param name="length">Metres of the way; it rises to 0.216 of that.</param>
    public static Mesh Loop(float length, float width)
    {
        const int pieces = 72;
        const float kerb = 0.9f;

        // Cars brush against it at every speed: a skin without a thickness would hold whoever gets a finger's breadth into it.
        const float thickness = 0.35f;
        MeshBuilder b = new();
        Paint[] road = [new(0xE8622C, 0.7f, 0.05f), new(0xF0E6D2, 0.7f, 0.05f)];
        Vector3[][] rings = new Vector3[pieces + 3][];
        Vector2 at = new(length * -0.198f, 0);

        // Evenly aside all the way: who comes in straight gets through without steering, however fast. Where the ways cross, they clear each other.
        float shift = (width + 0.5f) * 1.8f;
        for (int i = 0; i <= pieces; i++)
        {
            float part = (float)i / pieces;
            float turn = AngleAt(part);
            Vector3 up = new(0, MathF.Cos(turn), -MathF.Sin(turn));
            Vector3 middle = new(shift * (part - 0.5f), at.Y, at.X);
            Vector3 edge = new(width / 2, 0, 0);
            Vector3 back = new((width / 2) + thickness, 0, 0);
            rings[i + 1] =
            [
                middle - edge + (up * kerb), middle - edge, middle + edge, middle + edge + (up * kerb),
                middle + back + (up * kerb), middle + back - (up * thickness), middle - back - (up * thickness), middle - back + (up * kerb),
            ];
            for (int j = 0; j < 8; j++)
            {
                (float sine, float cosine) = MathF.SinCos(AngleAt((i + ((j + 0.5f) / 8)) / pieces));
                at += new Vector2(cosine, sine) * (length / pieces / 8);
            }
        }

        // Both ends dip into the ground: a car would hang on any edge.
        Vector3 dip = new(shift / length * 8, -0.9f, 8);
        rings[0] = Array.ConvertAll(rings[1], corner => corner + (dip * new Vector3(-1, 1, -1)));
        rings[^1] = Array.ConvertAll(rings[^2], corner => corner + dip);
        b.Loft(rings, isClosed: true, (ring, corner) => corner switch { 1 => road[ring / 3 % 2], 4 or 5 or 6 => s_steel, _ => s_white });

        // Who drives in below the end of the way would be pressed between it and the ground, and his view with him: there it stands on a solid foot.
        const int lowest = 10;
        const int highest = 17;
        foreach (int first in (ReadOnlySpan<int>)[lowest, pieces - highest])
        {
            Vector3[][] foot = [.. rings.Skip(first + 1).Take(highest - lowest + 1).Select(static ring => (Vector3[])[ring[6], ring[5], ring[5] with { Y = -1.5f }, ring[6] with { Y = -1.5f }])];
            b.Loft(foot, isClosed: true, static (_, _) => s_steel, startCap: true, endCap: true);
        }

        return b.Build(30);

        static float AngleAt(float part) => (part * MathF.Tau) - MathF.Sin(part * MathF.Tau);
    }
}
