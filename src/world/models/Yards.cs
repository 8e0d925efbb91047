/*
 * Builds what stands in yards: paving, walls, washing lines, gardens, planters and wells. A public
 * method builds a fine mesh and passes it to WithCoarser with coarser ones, which are either built
 * by the same private method with isFine false or taken from static fields that many meshes share.
 * Parts come from the helpers of Handwork or are lofted here; after lofting, TurnOutward has to
 * turn the new faces away from a point inside. Random numbers start from fixed seeds or from the
 * kind, so the same call gives the same shape.
 */
using System.Numerics;
using Tovan.Engine.Picture;
using static Tovan.Vantorra.World.Models.Handwork;

namespace Tovan.Vantorra.World.Models;

/// <summary>What people have behind their houses. The origin lies on the ground in the middle; the front looks along z.</summary>
public static class Yards
{
    private static readonly Paint s_stone = new(0xA9927A, 0.95f);
    private static readonly Paint[] s_slabs = [new(0xA98C6B, 0.95f), new(0x9C7656, 0.95f), new(0xB09474, 0.95f), new(0x8A705A, 0.95f)];
    private static readonly Paint s_earth = new(0x7A5236, 0.95f);

    // SPEED: from afar all of a sort look the same, and what is one mesh is drawn in one call.
    private static readonly Mesh s_farWall = Wall(0, isFine: false);
    /// <summary>
    /// Calls the private overload. The public one reads this field, which would still be null while
    /// it is being set.
    /// </summary>
    private static readonly Mesh s_farWashing = WashingLine(0, isFine: false);
    /// <summary>
    /// Static fields are set from top to bottom and Garden reads s_earth, so this has to stay below
    /// it. The second, farthest level is a single green block over the whole bed.
    /// </summary>
    private static readonly Mesh[] s_farGarden = [Garden(0, isFine: false), Far((new(0, -0.25f, 0), new(8, 0.8f, 5), Leaf))];

    /// <summary>Flat stones that people have laid before their doors, seven metres by five: cars drive over them.</summary>
    public static Mesh Paving()
    {
        Mesh Level(int columns, int rows, float gap)
        {
            const float high = 0.12f;
            Random chance = new(5);
            MeshBuilder b = new();
            Vector2 size = new(7f / columns, 5f / rows);
            for (int i = 0; i < columns * rows; i++)
            {
                // Odd rows are shifted by 0.4 of a stone, as in brickwork. With seven columns,
                // even rows begin at -3.2 and odd ones end at 3.2, so the whole stays centred.
                Vector2 at = new(((i % columns) + (i / columns % 2 * 0.4f) + 0.3f) * size.X - 3.5f, ((i / columns) + 0.5f) * size.Y - 2.5f);
                // Distance from the middle, measured in an ellipse, plus up to 0.5 by chance.
                // Stones below 0.65 always stay and those above 1.15 always go, such as the first
                // one at (-3.2, -2) with 1.175; between them chance frays the edge.
                bool isWorn = (at / new Vector2(3.6f, 2.6f)).Length() + (0.5f * chance.NextSingle()) > 1.15f;
                // A corner lies at 0.85 to 1.05 of its place. The gap is taken off first, so even
                // the largest stones do not touch: with size 1 and gap 0.12 a half is at most
                // 0.462, under 0.5.
                Vector3 Corner(float x, float z) => new(at.X + (x * (size.X - gap) / 2 * (0.85f + (0.2f * chance.NextSingle()))), high, at.Y + (z * (size.Y - gap) / 2 * (0.85f + (0.2f * chance.NextSingle()))));
                Vector3[] stone = [Corner(1, 0.5f), Corner(0.6f, 1), Corner(-0.7f, 1), Corner(-1, -0.4f), Corner(-0.5f, -1), Corner(0.8f, -1)];
                if (!isWorn)
                {
                    int mark = b.Mark;
                    b.Add(s_slabs[chance.Next(s_slabs.Length)], stone);
                    // A flat stone has no inside, so a point far below it makes the face look up.
                    b.TurnOutward(mark, new Vector3(at.X, -9, at.Y));
                }
            }

            return b.Build(20);
        }

        return WithCoarser(Level(7, 5, 0.12f), Level(4, 3, 0.15f), Level(2, 2, 0.2f));
    }

    /// <summary>A clay wall of six metres along x, higher than a bonnet.</summary>
    /// <param name="kind">0 is plain, 1 has a bush that blooms over it, 2 has half fallen, 3 has a door.</param>
    public static Mesh Wall(int kind) => WithCoarser(Wall(kind, isFine: true), kind is 0 or 2 ? s_farWall : Wall(kind, isFine: false));

    /// <summary>
    /// The coarse form is one straight piece. Kinds 1 and 3 add a bush or a door block to it,
    /// because these rise above the wall and show from afar; kind 2 uses the shared plain wall
    /// there and so looks whole at a distance.
    /// </summary>
    private static Mesh Wall(int kind, bool isFine)
    {
        const float half = 3;
        const float high = 1.5f;
        MeshBuilder b = new();
        Paint clay = kind switch { 1 => WallPale, 2 => s_stone, 3 => WallWarm, _ => Handwork.Wall };
        int pieces = !isFine ? 1 : kind == 2 ? 8 : 5;
        Random chance = new(kind + 3);
        List<Vector3[]> rings = [];
        for (int i = 0; i <= pieces; i++)
        {
            // Runs from -3 to 3: with five pieces, i = 2 gives -0.6.
            float x = (i * 2 * half / pieces) - half;
            float top = high + (isFine ? 0.12f * (chance.NextSingle() - 0.5f) : 0);
            // Rings 3 to 6 of the fallen wall, from x = -0.75 to 1.5, keep 0.45 to 0.65 of their
            // height, which is about 0.65 to 1.01.
            top *= isFine && kind == 2 && i is > 2 and < 7 ? 0.45f + (0.2f * chance.NextSingle()) : 1;
            // The wall is thicker at its foot, 0.6 against 0.42, and the foot lies 0.7
            // underground.
            rings.Add([new(x, -0.7f, 0.3f), new(x, top, 0.21f), new(x, top, -0.21f), new(x, -0.7f, -0.3f)]);
        }

        b.Loft(rings, false, (_, _) => clay, startCap: true, endCap: true);
        // The inside is a line along the wall, not one point, so the long sides are judged from
        // nearly straight behind. The factor 0.9 keeps the line short of the ends: the cap at x =
        // 3 is turned away from 2.7.
        b.TurnOutward(0, static p => new Vector3(p.X * 0.9f, 0, 0));
        if (!isFine)
        {
            if (kind == 1)
            {
                Bush(b, new(0.6f, 1.5f, 0), new(1.9f, 0.7f, 0.55f), 4, kind);
            }
            else if (kind == 3)
            {
                // Stands for the posts and the door together, up to 2.35, as high as the fine
                // posts.
                Block(b, new(0, 1.1f, 0), new(2.2f, 2.5f, 0.6f), clay);
            }

            return b.Build(20);
        }

        foreach (float side in (ReadOnlySpan<float>)[0, MathF.PI])
        {
            // Half a turn puts the same patches on the other side. The cast gives 0 and 3, so the
            // four patches get four different last numbers.
            b.Place = Matrix4x4.CreateRotationY(side);
            // The wall leans inwards, so the higher patch has the smaller z; both lie about 0.02
            // before the clay, clear of its surface.
            BarePatch(b, new(-2.1f, 0.35f, 0.28f), 0.8f, kind + (int)side);
            BarePatch(b, new(1.9f, 0.8f, 0.26f), 0.5f, kind + (int)side + 1);
        }

        // The bushes, rubble and door below are given in the wall's own frame, so the half turn
        // must be undone first.
        b.Place = Matrix4x4.Identity;
        switch (kind)
        {
            case 1:
                Bush(b, new(0.2f, 1.55f, 0.1f), new(1.1f, 0.65f, 0.5f), 6, 1);
                Bush(b, new(1.5f, 1.35f, 0.15f), new(0.9f, 0.6f, 0.5f), 6, 2);
                Bush(b, new(0.9f, 0.8f, 0.3f), new(0.8f, 0.6f, 0.3f), 6, 3);
                break;
            case 2:
                for (int i = 0; i < 5; i++)
                {
                    // The rubble lies before the gap, from x = -0.9 to 1.9, in the stone of the
                    // wall and in brick by turns.
                    Block(b, new((i * 0.7f) - 0.9f, 0.1f, 0.55f + (0.25f * (i % 3))), new(0.45f, 0.3f, 0.35f), i % 2 == 0 ? s_stone : Brick, 0.2f);
                }

                break;
            case 3:
                Block(b, new(-0.95f, 1.1f, 0), new(0.5f, 2.5f, 0.7f), clay);
                Block(b, new(0.95f, 1.1f, 0), new(0.5f, 2.5f, 0.7f), clay);
                Block(b, new(0, 2.45f, 0), new(2.6f, 0.35f, 0.8f), Brick);
                Block(b, new(0, 1.1f, 0), new(1.5f, 2.3f, 0.46f), Teal);
                Panel(b, new(0, 1.1f, 0.24f), 0.05f, 2.2f, Hole);
                break;
        }

        return b.Build(20);
    }

    /// <summary>Washing between two posts in a yard.</summary>
    public static Mesh WashingLine(int kind) => WithCoarser(WashingLine(kind, isFine: true), s_farWashing);

    private static Mesh WashingLine(int kind, bool isFine)
    {
        MeshBuilder b = new();
        Washing(b, default, 6, kind + 5, isFine);
        return b.Build(20);
    }

    /// <summary>Rows of green on dark earth, eight metres by five: what grows where somebody carries water.</summary>
    public static Mesh Garden(int kind) => WithCoarser(Garden(kind, isFine: true), s_farGarden);

    private static Mesh Garden(int kind, bool isFine)
    {
        const int rows = 5;
        MeshBuilder b = new();
        Block(b, new(0, -0.3f, 0), new(8, 0.8f, 5), s_earth, 0.03f);
        for (int i = 0; i < rows; i++)
        {
            float z = -1.9f + (i * 0.95f);
            Paint leaf = (i + kind) % 2 == 0 ? Leaf : LeafDark;
            // A coarse row is one block 7.2 wide instead of eight plants of 0.8.
            for (int j = 0; j < (isFine ? 8 : 1); j++)
            {
                float wide = isFine ? 0.8f : 7.2f;
                float x = isFine ? -3.3f + (j * 0.94f) : 0;
                Block(b, new(x, 0.3f, z), new(wide, 0.45f + (0.12f * ((i + j + kind) % 3)), 0.55f), leaf, 0.35f);
                // As j * 2 is even, only rows with i + kind even bear anything, the ones in the
                // lighter green, and there every second plant does. Kind 0 gets twelve fruits,
                // kind 1 eight blossoms.
                if (isFine && (i + (j * 2) + kind) % 4 == 0)
                {
                    Block(b, new(x + 0.1f, 0.55f, z + 0.1f), new(0.2f, 0.2f, 0.2f), kind == 0 ? Red : Blossom);
                }
            }
        }

        return b.Build(20);
    }

    /// <summary>A tree with oranges in a painted tub.</summary>
    public static Mesh Planter() => WithCoarser(Planter(isFine: true), Planter(isFine: false), FarPlanter());

    private static Mesh FarPlanter()
    {
        const int sides = 5;
        MeshBuilder b = new();
        Block(b, new(0, 0.33f, 0), new(0.95f, 0.7f, 0.95f), Blue);
        Vector3[] Ring(float y, float radius) => [.. Enumerable.Range(0, sides).Select(i => new Vector3(radius * MathF.Cos(i * MathF.Tau / sides), y, radius * MathF.Sin(i * MathF.Tau / sides)))];
        int mark = b.Mark;
        // One tube serves as trunk and crown: it is thin up to 1.3, widens to 0.85 at height 2 and
        // narrows again. Band 0 is painted as the trunk.
        b.Loft([Ring(0.7f, 0.06f), Ring(1.3f, 0.1f), Ring(2, 0.85f), Ring(2.75f, 0.25f)], true, static (i, _) => i == 0 ? Timber : LeafDark, endCap: true);
        // The inside is the axis at the height of the face, which suits the thin trunk as well as
        // the wide crown.
        b.TurnOutward(mark, static p => new Vector3(0, p.Y, 0));
        return b.Build(20);
    }

    private static Mesh Planter(bool isFine)
    {
        MeshBuilder b = new();
        Block(b, new(0, 0.33f, 0), new(0.95f, 0.7f, 0.95f), Blue, -0.15f);
        Block(b, new(0, 1.05f, 0), new(0.14f, 0.9f, 0.14f), Timber);
        Bush(b, new(0, 2, 0), new(0.85f, 0.75f, 0.85f), isFine ? 8 : 5, 9, LeafDark);
        if (isFine)
        {
            for (int i = 0; i < 7; i++)
            {
                (float sine, float cosine) = MathF.SinCos(i * 2.4f);
                // The oranges climb in a spiral from 1.7 to 2.42. Their distance of 0.78 is close
                // to the bush's 0.85, so they sit at its surface and not within.
                Block(b, new(cosine * 0.78f, 1.7f + (0.12f * i), sine * 0.78f), new(0.17f, 0.17f, 0.17f), Orange);
            }
        }

        return b.Build(50);
    }

    /// <summary>A well with its winch, under a roof.</summary>
    public static Mesh Well() => WithCoarser(Well(isFine: true), Well(isFine: false));

    private static Mesh Well(bool isFine)
    {
        MeshBuilder b = new();
        int sides = isFine ? 10 : 6;
        Vector3[] Ring(float y, float radius) => [.. Enumerable.Range(0, sides).Select(i => new Vector3(radius * MathF.Cos(i * MathF.Tau / sides), y, radius * MathF.Sin(i * MathF.Tau / sides)))];
        // Band 0 is the outer wall, in two colours by turns, and band 1 the flat rim between
        // radius 1.25 and 0.9.
        b.Loft([Ring(-0.5f, 1.35f), Ring(0.95f, 1.25f), Ring(0.95f, 0.9f)], true, (ring, corner) => ring == 1 ? WallPale : corner % 2 == 0 ? s_stone : Handwork.Wall);
        // The inside lies within the stone ring and at height 0.3, below the rim: the wall then
        // faces outwards and the rim upwards.
        b.TurnOutward(0, static p => new Vector3(p.X * 0.8f, 0.3f, p.Z * 0.8f));
        // The dark disc lies 0.15 below the rim. It is wider than the opening, 0.95 against 0.9,
        // so its edge is hidden.
        b.Add(Hole, [.. Ring(0.8f, 0.95f).Reverse()]);
        // Takes in only the face just added; the origin lies beneath it, so it looks up.
        b.TurnOutward(b.Mark - 1, Vector3.Zero);
        foreach (float x in (ReadOnlySpan<float>)[-1.1f, 1.1f])
        {
            Block(b, new(x, 1.6f, 0), new(0.18f, 1.9f, 0.18f), Timber);
        }

        int mark = b.Mark;
        foreach (float side in (ReadOnlySpan<float>)[-1, 1])
        {
            b.Add(Teal, new(-1.6f, 3.1f, 0), new(1.6f, 3.1f, 0), new(1.6f, 2.4f, side * 1.15f), new(-1.6f, 2.4f, side * 1.15f));
        }

        b.TurnOutward(mark, new Vector3(0, 1, 0));
        // A face has one front, so the roof is made twice: teal slopes turned up, away from a
        // point below, and timber ones 0.05 lower turned down, away from a point above. The fresh
        // mark keeps the second turning from reaching the teal ones.
        mark = b.Mark;
        foreach (float side in (ReadOnlySpan<float>)[-1, 1])
        {
            b.Add(Timber, new(-1.6f, 3.05f, 0), new(1.6f, 3.05f, 0), new(1.6f, 2.35f, side * 1.15f), new(-1.6f, 2.35f, side * 1.15f));
        }

        b.TurnOutward(mark, new Vector3(0, 9, 0));
        if (isFine)
        {
            Block(b, new(0, 2.1f, 0), new(2.2f, 0.22f, 0.22f), WallWarm);
            // The rope reaches from 1.25 to 2.05, so its ends are hidden in the bucket and in the
            // winch.
            Block(b, new(0, 1.65f, 0), new(0.03f, 0.8f, 0.03f), Dark);
            Block(b, new(0, 1.2f, 0), new(0.42f, 0.42f, 0.42f), Rust, -0.15f);
            Block(b, new(1.75f, 0.22f, 0.8f), new(0.5f, 0.5f, 0.5f), Rust, -0.15f);
        }

        return b.Build(20);
    }
}
