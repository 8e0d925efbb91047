using System.Numerics;
using Tovan.Engine.Picture;
using Tovan.Engine.Terrain;
using static Tovan.Vantorra.World.Models.Handwork;

namespace Tovan.Vantorra.World.Models;

/// <summary>What people left in the desert. The origin lies on the ground in the middle; the front looks along z.</summary>
public static class Settlement
{
    /// <summary>Metres that the side building stands out.</summary>
    public const float SideBuilding = 3.3f;

    /// <summary>Part of its width that a house's wall leans in.</summary>
    private const float WallBatter = 0.05f;

    /// <summary>Metres between its walls, up to the roof. Those of two storeys have a side building towards x as well, <see cref="SideBuilding"/> wide.</summary>
    public static Vector3 HouseSize(int kind) => new(8 + (kind % 4 * 1.4f), 3.6f + (kind % 2 * 3.1f), 7.5f + (kind / 2 % 3));

    /// <summary>A clay house. Its kind decides storeys, dome and colours.</summary>
    public static Mesh House(int kind)
    {
        Mesh Level(int coarseness)
        {
            bool isFine = coarseness == 0;
            MeshBuilder b = new();
            Paint wall = (kind % 3) switch { 0 => Wall, 1 => WallWarm, _ => WallPale };
            (float wide, float high, float deep) = (HouseSize(kind).X, HouseSize(kind).Y, HouseSize(kind).Z);
            Block(b, new(0, high / 2, 0), new(wide, high, deep), wall, WallBatter);
            Block(b, new(0, 0.25f, 0), new(wide + 0.3f, 0.9f, deep + 0.3f), Base);
            Parapet(b, new(0, high, 0), wide, deep, wall);
            if (kind % 2 == 1)
            {
                Block(b, new((wide / 2) + 1.6f, 1.55f, -0.6f), new(3.4f, 3.1f, deep * 0.7f), kind % 3 == 0 ? WallWarm : Wall);
            }

            if (kind % 5 == 2)
            {
                Dome(b, new(0, high, 0), deep * 0.34f, isFine ? 12 : 6, Teal);
            }
            else if (kind % 5 == 4)
            {
                AddRoofRoom(b, new(-wide * 0.22f, high, -deep * 0.1f), new(wide * 0.45f, 2.6f, deep * 0.55f), isFine);
            }

            AddOpenings(b, kind, new(wide, high, deep), coarseness);
            if (coarseness < 2)
            {
                AddHousehold(b, kind, new(wide, high, deep), isFine);
            }

            return b.Build(20);
        }

        return WithCoarser(Level(0), Level(1), Level(2));
    }

    /// <summary>Doors and windows on all four walls: no house turns a blank back on whoever drives behind it. From afar they are flat.</summary>
    private static void AddOpenings(MeshBuilder b, int kind, Vector3 size, int coarseness)
    {
        bool isFine = coarseness == 0;
        const float storey = 3.1f;
        bool hasAnnex = kind % 2 == 1;
        Paint shutter = (kind % 4) switch { 0 => Teal, 1 => Cream, 2 => Blue, _ => Green };
        for (int side = 0; side < 4; side++)
        {
            b.Place = Matrix4x4.CreateRotationY(side * MathF.PI / 2);
            (float along, float away) = side % 2 == 0 ? (size.X, size.Z / 2) : (size.Z, size.X / 2);
            for (int floor = 0; floor * storey < size.Y - 1; floor++)
            {
                if (floor == 0 && hasAnnex && side == 1)
                {
                    continue;
                }

                for (int column = -1; column <= 1; column++)
                {
                    float y = 1.85f + (floor * storey);
                    float wall = away * (1 - (WallBatter * (y - 0.7f) / size.Y));
                    if (floor == 0 && column == 0 && side % 2 == 0)
                    {
                        Door(b, new(0.4f, 0.7f, away), side == 0 ? 1.4f : 1.1f, side == 0 ? shutter : Timber, isFine);
                    }
                    else if (((kind * 5) + (side * 3) + (floor * 2) + column) % 4 != 3)
                    {
                        Window(b, new(column * along * 0.31f, y, wall), shutter, hasShutters: (kind + side + column) % 3 != 0, isFine);
                    }
                    else if (coarseness < 2)
                    {
                        BarePatch(b, new(column * along * 0.33f, y - 0.1f, wall + 0.06f), 0.95f, kind + side + column, isFine);
                    }
                }
            }
        }

        if (hasAnnex)
        {
            float deep = size.Z * 0.35f;
            b.Place = Matrix4x4.CreateTranslation((size.X / 2) + 1.6f, 0, -0.6f);
            Door(b, new(0, 0.7f, deep), 2.4f, kind % 3 == 0 ? Rust : Steel, isFine);
            b.Place = Matrix4x4.CreateRotationY(MathF.PI / 2) * b.Place;
            Window(b, new(-deep * 0.45f, 1.85f, 1.7f), shutter, hasShutters: true, isFine);
            Window(b, new(deep * 0.45f, 1.85f, 1.7f), shutter, hasShutters: false, isFine);
        }

        b.Place = Matrix4x4.Identity;
    }

    /// <summary>A room on the roof, with a door, a window and its own little awning.</summary>
    private static void AddRoofRoom(MeshBuilder b, Vector3 at, Vector3 size, bool isFine)
    {
        Block(b, at + new Vector3(0, size.Y / 2, 0), size, WallPale);
        Panel(b, at + new Vector3(0.6f, 1.1f, (size.Z / 2) + 0.04f), 0.9f, 1.9f, Teal);
        b.Place = Matrix4x4.CreateRotationY(-MathF.PI / 2) * Matrix4x4.CreateTranslation(at);
        Window(b, new(0, 1.5f, size.X / 2), Blue, hasShutters: false, isFine);
        b.Place = Matrix4x4.CreateRotationY(MathF.PI) * Matrix4x4.CreateTranslation(at);
        Window(b, new(0, 1.5f, size.Z / 2), Blue, hasShutters: true, isFine);
        b.Place = Matrix4x4.Identity;
        if (isFine)
        {
            Block(b, at + new Vector3(0, size.Y, 0), new(size.X + 0.3f, 0.22f, size.Z + 0.3f), Base);
            Awning(b, at + new Vector3(0.3f, 2.3f, size.Z / 2), size.X * 0.7f, 1.3f, Red);
        }
    }

    /// <summary>Steps behind the side building lead onto its roof, where the family sits in the evening.</summary>
    private static void AddTerrace(MeshBuilder b, Vector3 size, bool isFine)
    {
        const float roof = 3.1f;
        float back = -0.6f - (size.Z * 0.35f);
        float outside = (size.X / 2) + SideBuilding;
        int steps = isFine ? 5 : 2;
        for (int i = 0; i < steps; i++)
        {
            float high = roof * (i + 0.6f) / steps;
            float wide = SideBuilding / steps;
            Block(b, new(outside - ((i + 0.5f) * wide), high / 2, back - 0.25f), new(wide, high, 0.6f), Base);
        }

        b.Place = Matrix4x4.CreateRotationY(MathF.PI / 2);
        Awning(b, new(0.6f, 5.7f, (size.X / 2) - 0.3f), size.Z * 0.5f, 2.6f, Blue, isFine ? 6 : 2);
        b.Place = Matrix4x4.Identity;
        Block(b, new(outside - 0.1f, roof + 0.25f, -0.6f), new(0.2f, 0.6f, size.Z * 0.68f), WallPale);
        if (isFine)
        {
            foreach (float z in (ReadOnlySpan<float>)[-size.Z * 0.22f - 0.6f, (size.Z * 0.22f) - 0.6f])
            {
                Block(b, new(outside - 0.5f, roof + 1.1f, z), new(0.1f, 2.2f, 0.1f), Timber);
            }

            Block(b, new(outside - 1.6f, roof + 0.3f, -0.6f), new(1, 0.6f, 1), Timber);
            Block(b, new(outside - 1.6f, roof + 0.2f, 0.6f), new(1, 0.4f, 0.5f), Red);
        }
    }

    /// <summary>What people keep at their walls and on their roofs. Only seen: whoever gets that close has hit the house.</summary>
    private static void AddHousehold(MeshBuilder b, int kind, Vector3 size, bool isFine)
    {
        float front = size.Z / 2;
        if (kind % 2 == 1)
        {
            AddTerrace(b, size, isFine);
        }

        if (kind % 5 is not (2 or 4))
        {
            Washing(b, new(0, size.Y, -size.Z * 0.12f), size.X * 0.8f, kind, isFine);
            WaterTank(b, new(size.X * 0.3f, size.Y, size.Z * 0.26f), isFine);
        }

        if (!isFine)
        {
            Awning(b, new(0.4f, 2.95f, front), 3.6f, 1.9f, (kind % 3) switch { 0 => Orange, 1 => Teal, _ => Red }, 3);
            return;
        }

        for (int i = 0; i < 6; i++)
        {
            Block(b, new((-size.X / 2) + 0.8f + (i * (size.X - 1.6f) / 5), size.Y - 0.45f, front + 0.1f), new(0.2f, 0.2f, 0.7f), Timber);
        }

        Paint cloth = (kind % 3) switch { 0 => Orange, 1 => Teal, _ => Red };
        if (kind % 4 != 1)
        {
            Awning(b, new(0.4f, 2.95f, front), 3.6f, 1.9f, cloth);
        }

        // The back and one side have their shade and their things as well.
        b.Place = Matrix4x4.CreateRotationY(MathF.PI);
        Awning(b, new(-size.X * 0.31f, 2.85f, front), 2.2f, 1.2f, kind % 2 == 0 ? Blue : Orange);
        Block(b, new(size.X * 0.31f, 0.6f, front + 0.4f), new(1.8f, 0.12f, 0.5f), Timber);
        Block(b, new(size.X * 0.31f, 0.3f, front + 0.4f), new(1.4f, 0.6f, 0.3f), Timber);
        b.Place = Matrix4x4.CreateRotationY(-MathF.PI / 2);
        for (int i = 0; i < 3; i++)
        {
            Block(b, new((size.Z * 0.1f) + (i * 0.62f), 0.42f - (0.08f * i), (size.X / 2) + 0.42f), new(0.5f, 0.84f - (0.16f * i), 0.5f), i == 1 ? Rust : WallPale, -0.15f);
        }

        // Rain comes once a year, and then all of it.
        b.Place = Matrix4x4.CreateRotationY(MathF.PI);
        Block(b, new(size.X * 0.46f, size.Y / 2, front + 0.02f), new(0.13f, size.Y - 0.3f, 0.13f), Steel);
        Block(b, new(size.X * 0.46f, size.Y - 0.1f, front), new(0.4f, 0.3f, 0.3f), Steel);
        b.Place = Matrix4x4.Identity;
    }

    /// <summary>A drum on a stand, warm by noon.</summary>
    private static void WaterTank(MeshBuilder b, Vector3 at, bool isFine)
    {
        if (!isFine)
        {
            Block(b, at + new Vector3(0, 1.3f, 0), new(1.2f, 1.5f, 1.2f), Teal);
            return;
        }

        const int sides = 8;
        Vector3[] Ring(float y, float radius) => [.. Enumerable.Range(0, sides).Select(i => at + new Vector3(radius * MathF.Cos(i * MathF.Tau / sides), y, radius * MathF.Sin(i * MathF.Tau / sides)))];
        Block(b, at + new Vector3(0, 0.3f, 0), new(1.1f, 0.7f, 1.1f), Base);
        int mark = b.Mark;
        b.Loft([Ring(0.6f, 0.68f), Ring(1.9f, 0.68f), Ring(2.1f, 0.3f)], true, static (i, _) => i == 0 ? Teal : Cream, endCap: true);
        b.TurnOutward(mark, at + Vector3.UnitY);
    }

    private static void Window(MeshBuilder b, Vector3 at, Paint shutter, bool hasShutters, bool isFine)
    {
        if (!isFine)
        {
            // Colour beside the hole tells of shutters.
            if (hasShutters)
            {
                Panel(b, at + new Vector3(0, 0, 0.08f), 2.0f, 1.25f, shutter);
            }

            Panel(b, at + new Vector3(0, 0, 0.14f), 1.0f, 1.25f, Hole);
            return;
        }

        Block(b, at, new(1.2f, 1.4f, 0.2f), Base);
        Panel(b, at + new Vector3(0, 0, 0.12f), 0.95f, 1.15f, Hole);
        Panel(b, at + new Vector3(0, 0, 0.15f), 0.07f, 1.15f, Timber);
        Block(b, at + new Vector3(0, -0.74f, 0.1f), new(1.45f, 0.12f, 0.34f), Timber);
        if (hasShutters)
        {
            Block(b, at + new Vector3(-0.88f, 0, 0.08f), new(0.52f, 1.3f, 0.12f), shutter);
            Block(b, at + new Vector3(0.88f, 0, 0.08f), new(0.52f, 1.3f, 0.12f), shutter);
        }
    }

    /// <param name="at">Its sill.</param>
    private static void Door(MeshBuilder b, Vector3 at, float wide, Paint paint, bool isFine)
    {
        const float high = 2;
        Vector3 middle = at + new Vector3(0, high / 2, 0);
        if (!isFine)
        {
            Panel(b, middle + new Vector3(0, 0, 0.1f), wide, high, paint);
            return;
        }

        Block(b, middle, new(wide + 0.4f, high + 0.3f, 0.16f), Base);
        Block(b, middle, new(wide, high, 0.24f), paint);
        for (float x = -wide / 2; x < (wide / 2) - 0.1f; x += 0.35f)
        {
            Panel(b, middle + new Vector3(x + 0.35f, 0, 0.13f), 0.03f, high, Hole);
        }

        Block(b, new(at.X, 0.35f, at.Z + 0.5f), new(wide + 0.5f, 0.7f, 0.9f), Base);
    }

    /// <summary>A wind tower of 26 metres: the town's mark from afar.</summary>
    public static Mesh Tower()
    {
        MeshBuilder b = new();
        b.Loft([Square(0, 3.6f), Square(1.2f, 3.5f), Square(15, 2.9f), Square(15, 3.4f), Square(15.8f, 3.4f), Square(15.8f, 2.7f), Square(22, 2.6f), Square(22, 3.1f), Square(22.7f, 3.1f), Square(22.7f, 1.9f)], true, static (i, _) => i is 3 or 7 ? Base : i < 1 ? Base : WallPale, endCap: true);
        b.TurnOutward(0, static p => new Vector3(0, p.Y, 0));
        for (int side = 0; side < 4; side++)
        {
            b.Place = Matrix4x4.CreateRotationY(side * MathF.PI / 2);
            for (int i = -1; i <= 1; i++)
            {
                Block(b, new(i * 1.45f, 18.9f, 2.65f), new(0.85f, 4.6f, 0.12f), Hole);
            }

            Block(b, new(0, 8.5f, 3.2f), new(0.8f, 2.2f, 0.14f), Hole);
        }

        b.Place = Matrix4x4.Identity;
        Dome(b, new(0, 22.7f, 0), 1.9f, 12, Teal);
        Block(b, new(0, 25.6f, 0), new(0.16f, 2.6f, 0.16f), Orange);
        return b.Build(24);
    }

    /// <summary>An iron box, six metres long, that has come far and is somebody's store now.</summary>
    public static Mesh Container(int kind)
    {
        Mesh Level(bool isFine)
        {
            MeshBuilder b = new();
            Paint paint = (kind % 3) switch { 0 => Teal, 1 => Rust, _ => Orange };
            Paint second = (kind % 3) switch { 0 => Orange, 1 => Cream, _ => Blue };
            Block(b, new(0, 1.3f, 0), new(2.4f, 2.6f, 6), paint);
            for (int i = 0; i < 9 && isFine; i++)
            {
                Block(b, new(0, 1.3f, -2.7f + (i * 0.675f)), new(2.5f, 2.3f, 0.2f), paint);
            }

            Block(b, new(0, 2.6f, 0), new(2.54f, 0.12f, 6.1f), Dark);
            foreach (float side in (ReadOnlySpan<float>)[1, -1])
            {
                // A stripe and a number, painted over the ribs; below it rusts.
                b.Place = Matrix4x4.CreateRotationY(side * MathF.PI / 2);
                Panel(b, new(0, 1.75f, 1.265f), 5.9f, 0.42f, second);
                Panel(b, new(-1.2f, 0.35f, 1.262f), 2.2f, 0.4f, RustDark);
                Panel(b, new(1.9f, 0.3f, 1.262f), 1.1f, 0.28f, RustDark);
                if (isFine)
                {
                    for (int i = 0; i < 4; i++)
                    {
                        Panel(b, new(0.9f + (0.45f * i), 1.1f, 1.27f), i == kind ? 0.12f : 0.3f, 0.5f, Cream);
                    }
                }
            }

            b.Place = Matrix4x4.Identity;
            if (isFine)
            {
                // Two leaves with their bars at one end, a barred window at the other.
                Panel(b, new(0, 1.3f, 3.02f), 0.05f, 2.4f, Dark);
                foreach (float x in (ReadOnlySpan<float>)[-0.9f, -0.35f, 0.35f, 0.9f])
                {
                    Block(b, new(x, 1.3f, 3.04f), new(0.06f, 2.4f, 0.08f), Steel);
                }

                Block(b, new(-0.62f, 1.15f, 3.08f), new(0.5f, 0.08f, 0.08f), Dark);
                Block(b, new(0.62f, 1.15f, 3.08f), new(0.5f, 0.08f, 0.08f), Dark);
                b.Place = Matrix4x4.CreateRotationY(MathF.PI);
                Window(b, new(0, 1.5f, 3), second, hasShutters: false, isFine: true);
                b.Place = Matrix4x4.Identity;
            }

            return b.Build(20);
        }

        return WithCoarser(Level(true), Level(false));
    }

    /// <summary>A tent of cloth on poles, 6 metres wide.</summary>
    public static Mesh Tent()
    {
        MeshBuilder b = new();
        Vector3 top = new(0, 3.3f, 1.6f);
        Vector3 back = new(0, 2.9f, -1.8f);
        b.Add(Cloth, new(-3.4f, 0.9f, 2.6f), top, back, new(-3.2f, 0.8f, -2.8f));
        b.Add(Cloth, new(3.4f, 0.9f, 2.6f), new(3.2f, 0.8f, -2.8f), back, top);
        b.Add(Red, new(-3.2f, 0.8f, -2.8f), back, new(3.2f, 0.8f, -2.8f), new(3.2f, 0, -2.8f), new(-3.2f, 0, -2.8f));
        b.Add(Orange, new(-3.4f, 0.9f, 2.6f), new(-3.2f, 0.8f, -2.8f), new(-3.2f, 0, -2.8f), new(-3.5f, 0, 2.7f));
        b.Add(Orange, new(3.4f, 0.9f, 2.6f), new(3.5f, 0, 2.7f), new(3.2f, 0, -2.8f), new(3.2f, 0.8f, -2.8f));
        b.TurnOutward(0, new Vector3(0, 1, 0));
        Block(b, new(0, 1.65f, 1.6f), new(0.12f, 3.3f, 0.12f), Timber);
        Block(b, new(1.2f, 0.35f, 0.4f), new(0.8f, 0.7f, 0.8f), Timber);
        return b.Build(20);
    }

    /// <summary>A board of 12 metres with a painted sun over dunes: it sells nothing but the way on.</summary>
    public static Mesh Billboard(int kind)
    {
        MeshBuilder b = new();
        foreach (float x in (ReadOnlySpan<float>)[-4, 4])
        {
            Block(b, new(x, 2.4f, 0), new(0.3f, 6.8f, 0.3f), Timber);
            Block(b, new(x, 2, -0.9f), new(0.2f, 5, 0.2f), Timber);
        }

        Block(b, new(0, 5.8f, 0), new(12, 4.6f, 0.3f), Timber);
        AddBack(b);
        Block(b, new(0, 5.8f, 0.16f), new(11.6f, 4.2f, 0.1f), kind % 2 == 0 ? new Paint(0x1E8C97) : new Paint(0xF0B35A));
        MeshBuilder picture = b;
        Vector3[] Fan(float x, float y, float radius, int corners) => [.. Enumerable.Range(0, corners).Select(i => new Vector3(x + (radius * MathF.Cos(i * MathF.Tau / corners)), y + (radius * MathF.Sin(i * MathF.Tau / corners)), 0.24f))];
        int mark = b.Mark;
        if (kind % 3 == 2)
        {
            // Arrows: a bend is near, or something worth the way.
            for (int i = 0; i < 3; i++)
            {
                float x = -3.6f + (i * 3.2f);
                Chevron(b, new(x, 5.8f, 0.24f), 1.4f, Cream);
            }
        }
        else
        {
            picture.Add(Orange, Fan(2.6f, 6.4f, 1.15f, 14));
            picture.Add(kind % 2 == 0 ? Cream : Red, new(-5.8f, 3.75f, 0.25f), new(5.8f, 3.75f, 0.25f), new(5.8f, 4.9f, 0.25f), new(2.6f, 5.9f, 0.25f), new(-1, 4.5f, 0.25f), new(-3.4f, 5.4f, 0.25f), new(-5.8f, 4.3f, 0.25f));
        }

        b.TurnOutward(mark, new Vector3(0, 5.8f, -20));
        return b.Build(20);
    }

    /// <summary>Those who come the other way see weathered boards, their rails, and a sun that somebody painted there.</summary>
    private static void AddBack(MeshBuilder b)
    {
        const int boards = 12;
        b.Place = Matrix4x4.CreateRotationY(MathF.PI);
        for (int i = 0; i < boards; i++)
        {
            Paint wood = (i * 5 % 4) switch { 0 => WallWarm, 1 => Wall, 2 => Base, _ => WallPale };
            Panel(b, new(i - (boards / 2) + 0.5f, 5.8f + (0.05f * (i % 3)), 0.18f), 0.93f, 4.3f, wood);
        }

        Vector3[] sun = new Vector3[12];
        for (int i = 0; i < sun.Length; i++)
        {
            (float sine, float cosine) = MathF.SinCos(i * MathF.Tau / sun.Length);
            sun[i] = new Vector3(1.35f * cosine, 5.8f + (1.35f * sine), 0.21f);
        }

        b.Add(Orange, sun);
        foreach (float y in (ReadOnlySpan<float>)[4.1f, 7.5f])
        {
            Block(b, new(0, y, 0.28f), new(11.8f, 0.2f, 0.16f), Timber);
        }

        b.Place = Matrix4x4.Identity;
    }

    /// <summary>A stretch of wooden fence, six metres towards x.</summary>
    public static Mesh Fence()
    {
        MeshBuilder b = new();
        foreach (float x in (ReadOnlySpan<float>)[-3, 0])
        {
            Block(b, new(x, 0.5f, 0), new(0.18f, 1.5f, 0.18f), Timber);
        }

        Block(b, new(0, 1.0f, 0.08f), new(6, 0.16f, 0.07f), Base);
        Block(b, new(0, 0.55f, 0.08f), new(6, 0.16f, 0.07f), Base);
        return b.Build(20);
    }

    /// <summary>A sign that shows a bend to those who come towards it.</summary>
    public static Mesh BendSign(bool isToRight)
    {
        MeshBuilder b = new();
        Block(b, new(0, 0.7f, 0), new(0.14f, 2, 0.14f), Dark);
        Block(b, new(0, 1.7f, 0), new(1.7f, 1.1f, 0.1f), Cream);
        int mark = b.Mark;
        b.Place = isToRight ? Matrix4x4.CreateScale(-1, 1, 1) : Matrix4x4.Identity;
        Chevron(b, new(-0.55f, 1.7f, 0.07f), 0.42f, Red);
        Chevron(b, new(0.05f, 1.7f, 0.07f), 0.42f, Red);
        b.TurnOutward(mark, new Vector3(0, 1.7f, -9));
        return b.Build(20);
    }

    /// <summary>What the sun left of a car, half sunk into the sand.</summary>
    public static Mesh WreckedCar()
    {
        MeshBuilder b = new();
        b.Place = Matrix4x4.CreateFromYawPitchRoll(0, 0.10f, 0.16f) * Matrix4x4.CreateTranslation(0, -0.15f, 0);
        b.Box(new(0, 0.75f, 0), new(1.75f, 0.7f, 4.2f), 0.12f, Rust);
        b.Box(new(0, 1.35f, -0.3f), new(1.5f, 0.7f, 2.1f), 0.22f, RustDark);
        Block(b, new(0, 1.38f, 0.68f), new(1.3f, 0.5f, 0.16f), Hole);
        Block(b, new(0, 1.38f, -0.3f), new(1.54f, 0.42f, 1.6f), Hole);
        Block(b, new(0, 1.15f, 1.5f), new(1.5f, 0.08f, 1.2f), RustDark);
        foreach (float z in (ReadOnlySpan<float>)[-1.3f, 1.35f])
        {
            b.Box(new(0.8f, 0.42f, z), new(0.28f, 0.8f, 0.8f), 0.2f, Dark);
            b.Box(new(-0.8f, 0.42f, z), new(0.28f, 0.8f, 0.8f), 0.2f, Dark);
        }

        return b.Build(30);
    }

    /// <summary>A wooden ramp for those in a hurry: 13 metres long, 6 wide, 2.6 high, driven towards z.</summary>
    public static Mesh Ramp()
    {
        MeshBuilder b = new();
        Vector2[] rise = [new(-6.5f, -0.25f), new(-3.5f, 0.35f), new(0, 1.15f), new(3.5f, 2.05f), new(6.5f, 2.75f)];
        for (int i = 0; i + 1 < rise.Length; i++)
        {
            (Vector2 from, Vector2 to) = (rise[i], rise[i + 1]);
            int mark = b.Mark;
            Paint paint = i % 2 == 0 ? Orange : Cream;
            b.Add(paint, new(-3, from.Y, from.X), new(-3, to.Y, to.X), new(3, to.Y, to.X), new(3, from.Y, from.X));
            b.TurnOutward(mark, new Vector3(0, -9, 0));
            mark = b.Mark;
            b.Add(Timber, new(3, from.Y, from.X), new(3, to.Y, to.X), new(3, to.Y - 0.4f, to.X), new(3, from.Y - 0.4f, from.X));
            b.Add(Timber, new(-3, from.Y, from.X), new(-3, to.Y, to.X), new(-3, to.Y - 0.4f, to.X), new(-3, from.Y - 0.4f, from.X));
            b.TurnOutward(mark, new Vector3(0, from.Y, from.X));
        }

        Block(b, new(0, 2.5f, 6.5f), new(6.1f, 0.5f, 0.3f), Timber);
        foreach (float x in (ReadOnlySpan<float>)[-2.7f, 0, 2.7f])
        {
            Block(b, new(x, 1, 6.2f), new(0.3f, 3, 0.3f), Timber);
            Block(b, new(x, 0.6f, 2.6f), new(0.3f, 2.2f, 0.3f), Timber);
        }

        return b.Build(14);
    }

    /// <summary>Twelve metres of a bridge's roadway towards z, its surface at height 0.</summary>
    public static Mesh Bridge()
    {
        MeshBuilder b = new();
        b.Box(new(0, -0.35f, 0), new(10.6f, 0.7f, 12.1f), 0.02f, Asphalt);
        foreach (float x in (ReadOnlySpan<float>)[-5.2f, 5.2f])
        {
            Block(b, new(x, 0.15f, 0), new(0.5f, 0.9f, 12.1f), Wall);
            Block(b, new(x, 1.15f, 0), new(0.16f, 0.16f, 12.1f), Red);
            Block(b, new(x * 0.93f, -1.4f, 0), new(0.5f, 1.6f, 12.1f), WallWarm);
            for (int i = 0; i < 4; i++)
            {
                Block(b, new(x, 0.8f, -4.5f + (i * 3)), new(0.16f, 0.9f, 0.16f), Red);
            }
        }

        Block(b, new(0, 0.01f, 0), new(0.18f, 0.02f, 6), new Paint(0xF5B340));
        foreach (float x in (ReadOnlySpan<float>)[-3.7f, 3.7f])
        {
            Block(b, new(x, 0.01f, 0), new(0.16f, 0.02f, 12), Cream);
        }

        return b.Build(20);
    }

    /// <summary>A pier under a bridge, its top at height 0, 30 metres deep: scale it to the ground.</summary>
    public static Mesh Pier()
    {
        MeshBuilder b = new();
        Block(b, new(0, -1.6f, 0), new(9.6f, 1.4f, 2.2f), Wall);
        foreach (float x in (ReadOnlySpan<float>)[-3.2f, 3.2f])
        {
            Block(b, new(x, -16, 0), new(1.5f, 28, 1.5f), Wall);
        }

        return b.Build(20);
    }

    /// <summary>A palm of nine metres.</summary>
    public static Mesh Palm(int seed)
    {
        Mesh Level(int leaves, int joints, int bends = 6, int sides = 6)
        {
            Random chance = new(seed);
            MeshBuilder b = new();
            float lean = 0.8f + chance.NextSingle();
            List<Vector3[]> rings = [];
            for (int i = 0; i <= 6; i += 6 / bends)
            {
                float y = i * 1.35f;
                float x = lean * i * i / 36;
                float radius = 0.30f - (i * 0.025f) + (i == 0 ? 0.14f : 0);
                rings.Add([.. Enumerable.Range(0, sides).Select(k => new Vector3(x + (radius * MathF.Cos(k * MathF.Tau / sides)), y - 0.2f, radius * MathF.Sin(k * MathF.Tau / sides)))]);
            }

            int mark = b.Mark;
            b.Loft(rings, true, static (_, _) => new Paint(0x9A7350, 0.9f));
            b.TurnOutward(mark, p => new Vector3(lean * p.Y * p.Y / 66, p.Y, 0));
            Vector3 top = new(lean, 7.9f, 0);
            for (int i = 0; i < leaves; i++)
            {
                float angle = (i * MathF.Tau / leaves) + (0.3f * chance.NextSingle());
                float rise = 0.5f + (0.7f * (i % 2)) + (0.2f * chance.NextSingle());
                Vector3 outward = new(MathF.Cos(angle), 0, MathF.Sin(angle));
                Vector3 side = new(-outward.Z, 0, outward.X);
                Vector3 last = top;
                float lastWidth = 0.12f;
                for (int j = 1; j <= joints; j++)
                {
                    float part = (float)j / joints;
                    Vector3 next = top + (outward * (3.6f * part)) + (Vector3.UnitY * ((rise * MathF.Sin(part * 2.2f) * 1.5f) - (2.1f * part * part * part)));
                    float width = j == joints ? 0.02f : 0.62f - (0.25f * part);
                    Paint paint = i % 2 == 0 ? Leaf : LeafDark;
                    Vector3 drop = new(0, -0.22f, 0);
                    b.Add(paint, last, next, next + (side * width) + drop, last + (side * lastWidth) + drop);
                    b.Add(paint, last, last - (side * lastWidth) + drop, next - (side * width) + drop, next);
                    (last, lastWidth) = (next, width);
                }
            }

            return b.Build(60);
        }

        return WithCoarser(Level(11, 4), Level(7, 2), Level(6, 2, 2, 3));
    }

    /// <summary>A lattice mast of 48 metres with a lamp: seen from everywhere around.</summary>
    public static Mesh Mast()
    {
        MeshBuilder b = new();
        for (int i = 0; i < 8; i++)
        {
            float low = i * 6;
            float half = 1.7f - (i * 0.19f);
            float next = 1.7f - ((i + 1) * 0.19f);
            Paint paint = i % 2 == 0 ? Red : Cream;
            for (int k = 0; k < 4; k++)
            {
                (float x, float z) = k switch { 0 => (1f, 1f), 1 => (-1f, 1f), 2 => (-1f, -1f), _ => (1f, -1f) };
                (float x2, float z2) = k switch { 0 => (-1f, 1f), 1 => (-1f, -1f), 2 => (1f, -1f), _ => (1f, 1f) };
                Beam(b, new(x * half, low, z * half), new(x * next, low + 6, z * next), 0.22f, paint);
                Beam(b, new(x * half, low, z * half), new(x2 * next, low + 6, z2 * next), 0.10f, paint);
            }
        }

        Block(b, new(0, 48.6f, 0), new(0.7f, 1.2f, 0.7f), new Paint(0xFF5A2A, 0.5f, 0, 1));
        b.Box(new(1.3f, 40, 0), new(0.5f, 2.2f, 2.2f), 0.3f, Cream);
        return b.Build(20);
    }

    /// <summary>An arch of sandstone, one metre high and 1.7 wide: scale it to the wanted size.</summary>
    public static Mesh Arch(int seed)
    {
        Mesh Level(int steps, int around)
        {
            List<Vector3[]> rings = [];
            for (int i = 0; i <= steps; i++)
            {
                float part = (float)i / steps;
                float angle = MathF.PI * part;
                Vector3 core = new(-0.56f * MathF.Cos(angle), (0.74f * MathF.Pow(MathF.Max(0, MathF.Sin(angle)), 0.62f)) - 0.04f, 0.07f * MathF.Sin(part * 5));
                Vector3 outward = Vector3.Normalize(new Vector3(-MathF.Cos(angle), MathF.Sin(angle) * 1.2f, 0));
                float thick = 0.13f + (0.13f * MathF.Pow(MathF.Abs(MathF.Cos(angle)), 3)) + (0.06f * Noise.At((part * 5) + seed, 2));
                Vector3[] ring = new Vector3[around];
                for (int k = 0; k < around; k++)
                {
                    (float sine, float cosine) = MathF.SinCos(k * MathF.Tau / around);
                    float rough = 1 + (0.30f * Noise.At((part * 9) + seed, (k * 3f / around) + 4));
                    ring[k] = core + (outward * (cosine * thick * rough)) + (Vector3.UnitZ * (sine * thick * 1.25f * rough));
                }

                rings.Add(ring);
            }

            MeshBuilder b = new();
            b.Loft(rings, true, static (_, _) => new Paint(0xB5764F));
            b.TurnOutward(0, static p =>
            {
                float angle = MathF.Atan2(MathF.Max(0, p.Y), -p.X);
                return new Vector3(-0.56f * MathF.Cos(angle), 0.74f * MathF.Pow(MathF.Max(0.001f, MathF.Sin(angle)), 0.62f), 0);
            });
            return b.Build(30);
        }

        return WithCoarser(Level(34, 14), Level(14, 7));
    }

    /// <summary>A needle of sandstone with a broad head, one metre high: scale it to the wanted size.</summary>
    public static Mesh Spire(int seed)
    {
        Mesh Level(int up, int around)
        {
            List<Vector3[]> rings = [];
            for (int j = 0; j <= up; j++)
            {
                float y = (float)j / up;
                float layer = Noise.At((y * 7) + (seed * 3.1f), seed);
                float body = 0.105f + (0.20f * MathF.Pow(1 - y, 4)) + (0.055f * layer) + (0.05f * Land.Rise(0.66f, 0.74f, y) * (1 - Land.Rise(0.90f, 1, y))) - (0.075f * Land.Rise(0.93f, 1, y));
                rings.Add([.. Enumerable.Range(0, around).Select(k =>
                {
                    (float sine, float cosine) = MathF.SinCos(k * MathF.Tau / around);
                    float radius = body * (1 + (0.5f * Noise.At((cosine * 1.4f) + seed, (sine * 1.4f) + (y * 0.9f))) - (0.16f * MathF.Abs(Noise.At((cosine * 4) + seed, (sine * 4) + (y * 0.5f)))));
                    return new Vector3((cosine * radius) + (0.05f * Noise.At(seed, y * 2)), y, sine * radius);
                })]);
            }

            MeshBuilder b = new();
            b.Loft(rings, true, static (_, _) => new Paint(0xB5764F), endCap: true);
            b.TurnOutward(0, static p => new Vector3(0, p.Y * 0.95f, 0));
            return b.Build(32);
        }

        return WithCoarser(Level(40, 26), Level(22, 12));
    }

    private static void Parapet(MeshBuilder b, Vector3 at, float wide, float deep, Paint paint)
    {
        wide *= 0.95f;
        deep *= 0.95f;
        Block(b, at + new Vector3(0, 0.3f, deep / 2), new(wide, 0.7f, 0.35f), paint);
        Block(b, at + new Vector3(0, 0.3f, -deep / 2), new(wide, 0.7f, 0.35f), paint);
        Block(b, at + new Vector3(wide / 2, 0.3f, 0), new(0.35f, 0.7f, deep), paint);
        Block(b, at + new Vector3(-wide / 2, 0.3f, 0), new(0.35f, 0.7f, deep), paint);
    }

    /// <summary>An arrow head that points to x, from its lower left notch.</summary>
    private static void Chevron(MeshBuilder b, Vector3 at, float half, Paint paint)
    {
        Vector3 thick = new(half * 0.8f, 0, 0);
        Vector3 tip = at + new Vector3(half, 0, 0);
        b.Add(paint, at - new Vector3(0, half, 0), at - new Vector3(0, half, 0) + thick, tip + thick, tip);
        b.Add(paint, at + new Vector3(0, half, 0), at + new Vector3(0, half, 0) + thick, tip + thick, tip);
    }

    private static Vector3[] Square(float y, float half) => [new(half, y, half), new(-half, y, half), new(-half, y, -half), new(half, y, -half)];
}
