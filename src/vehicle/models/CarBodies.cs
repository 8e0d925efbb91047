/*
 * Builds a whole car body as one mesh, once for each of three levels of coarseness. The private
 * Build first makes the hull, flares, lamps and side parts for positive x only, and gets the other
 * half by running the same methods under a mirroring Place. Then it sets Place to identity and
 * adds what spans the car or is positioned for itself: front and rear, bonnet, cabin, extras and
 * wheels. The builder's Place is shared state, so a method that changes it has to put it back for
 * the next one. The hull's outline comes from a few curves over z, which the flares and side
 * panels use again to stay on its surface.
 */
using System.Numerics;
using Tovan.Engine.Picture;
using Tovan.Engine.Terrain;

namespace Tovan.Vantorra.Car.Models;

/// <summary>Builds car bodies: a lower hull lofted along the car, a cabin lofted upwards, and the parts that are bolted on.</summary>
public static class CarBodies
{
    /// <summary>
    /// Half the length of a wheel opening along z. Arch, Sections and AddFlares share it, so the
    /// cut in the hull, the sections around it and the black rim move together; the opening's
    /// height of 0.55 is written separately in Arch and AddFlares, and both places must agree.
    /// </summary>
    private const float ArchRadius = 0.56f;

    /// <summary>How square the wheel arches are: 2 is a circle.</summary>
    private const float ArchPower = 2.7f;

    /// <summary>
    /// Height at which the cabin's walls and windows begin. The cabin's lowest ring lies 0.05 below
    /// it, at 1.11, which is under the hull's top of 1.18 behind z = 0.72, so no gap shows between
    /// the two.
    /// </summary>
    private const float BeltHeight = 1.16f;

    private static readonly Paint s_cladding = new(0x24262A, 0.75f, 0.10f);
    private static readonly Paint s_dark = new(0x101114, 0.75f, 0.10f);
    private static readonly Paint s_steel = new(0x8C8F92, 0.35f, 0.5f);
    private static readonly Paint s_glass = new(0x16242B, 0.05f, 1);

    /// <summary>The whole body, with two coarser levels.</summary>
    public static Mesh Build(CarShape shape)
    {
        Mesh fine = Build(shape, 0);
        // The fine mesh is made anew from its own vertices and indices only to attach the coarser
        // ones, ordered from coarseness 1 to 2.
        return new Mesh(fine.Vertices, fine.Indices) { Coarser = [Build(shape, 1), Build(shape, 2)] };
    }

    /// <param name="coarseness">0 has every bolt, 1 leaves out what is small, 2 is for the distance.</param>
    private static Mesh Build(CarShape shape, int coarseness)
    {
        MeshBuilder builder = new();
        Paint paint = new(shape.Paint, 0.30f, 0.55f) { IsMain = true };
        Paint stripe = new(shape.Stripe, 0.30f, 0.55f);
        foreach (int side in (ReadOnlySpan<int>)[1, -1])
        {
            // The methods in this loop place their parts at positive x; a scale of -1 puts the
            // same parts on the other side. Something that sits on one side only, like the
            // snorkel, must not be added here.
            builder.Place = Matrix4x4.CreateScale(side, 1, 1);
            AddHull(builder, paint, coarseness);
            AddFlares(builder, coarseness);
            AddLamps(builder, coarseness);
            if (coarseness < 2)
            {
                AddSideParts(builder, shape, stripe);
            }
        }

        // From here on positions are those of the whole car. Left at the last mirror, the
        // one-sided extras would change sides.
        builder.Place = Matrix4x4.Identity;
        AddFrontAndRear(builder, stripe, coarseness);
        AddBonnet(builder, paint);
        AddCabin(builder, shape, paint);
        if (coarseness < 2)
        {
            AddExtras(builder, shape, stripe, coarseness);
        }

        if (shape.HasWheels)
        {
            AddWheels(builder, coarseness);
        }

        return builder.Build(38);
    }

    // The hull's outline. All of it follows from these five curves over the car's length.
    private static float Arch(float z, float axle)
    {
        // Solves part^2.7 + height^2.7 = 1 for the height. Over the axle the edge is at 0.42 +
        // 0.55 = 0.97, and halfway out, at part = 0.5, still at about 0.94, which makes the arch
        // squarer than a circle. From part = 1 outward the root has no real value, so 0 is
        // returned and Bottom's maximum falls back to the sill.
        float part = MathF.Abs(z - axle) / ArchRadius;
        return part >= 1 ? 0 : 0.42f + (0.55f * MathF.Pow(1 - MathF.Pow(part, ArchPower), 1 / ArchPower));
    }

    /// <summary>
    /// Flat behind z = 0.72, then falling towards the nose, to 1.085 at z = 2.07. The condition
    /// also keeps a negative base away from the power of 1.6, which would give NaN.
    /// </summary>
    private static float Top(float z) => z > 0.72f ? 1.17f - (0.085f * MathF.Pow((z - 0.72f) / 1.35f, 1.6f)) : 1.18f;

    /// <summary>
    /// Between z = -1.2 and 0.9 both maxima are zero and the width stays 0.90. Beyond that the hull
    /// narrows with the square of the distance, to 0.855 at z = 2.1 and 0.87 at z = -2.05.
    /// </summary>
    private static float HalfWidth(float z) =>
        0.90f - (0.045f * MathF.Pow(MathF.Max(0, (z - 0.9f) / 1.2f), 2)) - (0.03f * MathF.Pow(MathF.Max(0, (-z - 1.2f) / 0.85f), 2));

    /// <summary>The sides bulge a little, so that paint has something to reflect.</summary>
    private static float Side(float y, float z) => HalfWidth(z) - (0.26f * (y - 0.86f) * (y - 0.86f));

    private static float Bottom(float z)
    {
        // The sill is 0.50 along the middle and is raised towards both ends; the rear ramp gets -z
        // so that its limits can be written in rising order like the front's. The arches win only
        // where they are higher, and as they start from 0.42, below the sill, their cut begins
        // without a step.
        float sill = 0.50f + (0.20f * Land.Rise(1.75f, 2.15f, z)) + (0.18f * Land.Rise(1.7f, 2.05f, -z));
        return MathF.Max(sill, MathF.Max(Arch(z, CarShape.FrontAxle), Arch(z, CarShape.RearAxle)));
    }

    private static void AddHull(MeshBuilder builder, Paint paint, int coarseness)
    {
        List<float> sections = Sections(coarseness);
        float rear = sections[0];
        float front = sections[^1];
        // The two extra rings at each end keep the shape of the last section, but are moved
        // outward and drawn in: 0.03 smaller at 0.035 out, 0.075 smaller at 0.055 out. That rounds
        // the edge before AddEnd closes it. The rings must stay in order from rear to front.
        List<Vector3[]> rings = [Section(rear, rear - 0.055f, 0.075f), Section(rear, rear - 0.035f, 0.03f)];
        foreach (float z in sections)
        {
            rings.Add(Section(z, z, 0));
        }

        rings.Add(Section(front, front + 0.035f, 0.03f));
        rings.Add(Section(front, front + 0.055f, 0.075f));
        // Corners 0 and 1 begin the strips of the floor, which is why they are dark. The rings run
        // from x = 0 round to x = 0, so they stay open and the mirrored half meets them there.
        builder.Loft(rings, false, (_, corner) => corner <= 1 ? s_dark : paint, isFlipped: true);
        AddEnd(builder, rings[^1], paint, isFront: true);
        AddEnd(builder, rings[0], paint, isFront: false);
    }

    /// <summary>Places along z to cut the hull at: evenly, and close together around the wheels.</summary>
    private static List<float> Sections(int coarseness)
    {
        float step = coarseness == 0 ? 0.14f : coarseness == 1 ? 0.28f : 0.6f;
        int perArch = coarseness == 0 ? 10 : coarseness == 1 ? 5 : 3;
        SortedSet<float> places = [-2.02f, 2.05f];
        for (float z = -2.02f; z < 2.06f; z += step)
        {
            places.Add(z);
        }

        foreach (float axle in (ReadOnlySpan<float>)[CarShape.FrontAxle, CarShape.RearAxle])
        {
            for (int i = -perArch; i <= perArch; i++)
            {
                // The sine crowds the cuts towards the ends of the arch, where its edge is
                // steepest. With perArch = 10 the first step from the axle is about 0.088 long and
                // the last only 0.007; even spacing would cut the steep ends into visible corners.
                places.Add(axle + (ArchRadius * MathF.Sin((float)i / perArch * MathF.PI / 2)));
            }
        }

        List<float> sections = [.. places];
        // Cuts from the even grid and from the arches can fall almost together and would give
        // sliver faces. Going backwards, a removal doesn't shift the pairs still to be checked.
        // The front one of a pair goes, so the rearmost cut stays, and AddHull reads both ends
        // from this list instead of assuming them.
        for (int i = sections.Count - 1; i > 0; i--)
        {
            if (sections[i] - sections[i - 1] < 0.004f)
            {
                sections.RemoveAt(i);
            }
        }

        return sections;
    }

    /// <summary>Half a cross-section, from the middle of the floor over the side to the middle of the top.</summary>
    private static Vector3[] Section(float z, float at, float inset)
    {
        // The shape is taken at z while the points are placed at the separate value, which lets
        // AddHull push end rings outward without changing their outline. The inset raises the
        // floor, lowers the top and draws in the side.
        float bottom = Bottom(z) + inset;
        float top = Top(z) - inset;
        float X(float y) => Side(y, z) - inset;
        float low = bottom + 0.045f;
        float high = top - 0.085f;
        // Every section has 13 corners: 4 here, 4 up the side and 5 over the top. Loft joins rings
        // corner by corner, and both AddHull's colouring and AddEnd rely on this order, so a
        // corner may be added only for all sections alike.
        List<Vector3> corners = [new(0, bottom, at), new(X(bottom) - 0.13f, bottom, at), new(X(bottom) - 0.03f, bottom + 0.008f, at), new(X(low), low, at)];
        for (int i = 1; i <= 4; i++)
        {
            // Starts at i = 1 because the point at low is already in the list; i = 4 reaches high.
            // Over an axle low is 0.97 + 0.045 = 1.015 and high at most 1.095, so a much taller
            // arch would turn the side upside down.
            float y = low + ((high - low) * i / 4);
            corners.Add(new Vector3(X(y), y, at));
        }

        corners.AddRange(
        [
            new(X(top) - 0.022f, top - 0.034f, at), new(X(top) - 0.07f, top - 0.006f, at), new(X(top) - 0.14f, top, at),
            new(X(top) * 0.5f, top + 0.018f, at), new(0, top + 0.024f, at),
        ]);
        return [.. corners];
    }

    private static void AddEnd(MeshBuilder builder, Vector3[] section, Paint paint, bool isFront)
    {
        int low = 0;
        int high = section.Length - 1;
        // Closes the end like a zip, joining the lower points with the upper ones from the middle
        // line outward. With 13 points this gives five quads and, when one point is left between
        // the two sides at low = 5 and high = 7, a triangle.
        while (low + 1 < high)
        {
            ReadOnlySpan<Vector3> strip = low + 1 == high - 1
                ? [section[low], section[low + 1], section[high]]
                : [section[low], section[low + 1], section[high - 1], section[high]];
            Vector3[] corners = strip.ToArray();
            // The rear end looks the other way, so its corners have to run in the opposite order.
            if (!isFront)
            {
                Array.Reverse(corners);
            }

            builder.Add(paint, corners);
            low++;
            high--;
        }
    }

    /// <summary>Black rims around the wheel arches.</summary>
    private static void AddFlares(MeshBuilder builder, int coarseness)
    {
        int steps = coarseness == 0 ? 28 : coarseness == 1 ? 14 : 8;
        foreach (float axle in (ReadOnlySpan<float>)[CarShape.FrontAxle, CarShape.RearAxle])
        {
            List<Vector3[]> rings = [];
            for (int i = 0; i <= steps; i++)
            {
                (float sine, float cosine) = MathF.SinCos(MathF.PI * (0.075f + (0.86f * i / steps)));
                // The same curve as in Arch, written as a radius for an angle, so scale = 1 lies
                // exactly on the hull's cut. The angles run from about 13.5 to 168 degrees: the
                // sine stays positive and can be raised to the power as it is, while the cosine
                // changes sign and needs Abs.
                float radius = MathF.Pow(MathF.Pow(MathF.Abs(cosine), ArchPower) + MathF.Pow(sine, ArchPower), -1 / ArchPower);
                Vector3 At(float scale, float off)
                {
                    float y = 0.42f + (0.55f * radius * sine * scale) + ((scale - 1) * 0.1f);
                    float z = axle + (ArchRadius * radius * cosine * scale);
                    return new Vector3(Side(Math.Clamp(y, 0.5f, 1.1f), z) + off, y, z);
                }

                // The profile across the rim: from inside the opening, 0.12 behind the side, out
                // to its highest point of 0.072 at scale 1.02, and back to the surface at 1.15. It
                // overlaps the hull's edge on both sides and so hides the faceted cut.
                rings.Add([At(0.985f, -0.12f), At(0.985f, 0.055f), At(1.02f, 0.072f), At(1.11f, 0.05f), At(1.15f, 0)]);
            }

            builder.Loft(rings, false, static (_, _) => s_cladding);
        }
    }

    private static void AddLamps(MeshBuilder builder, int coarseness)
    {
        AddRoundLamp(builder, new Vector3(0.61f, 0.905f, 2.105f), 0.125f, 0.03f, coarseness == 0 ? 28 : 10, 0.62f);
        builder.Box(new(0.83f, 0.905f, 2.03f), new(0.07f, 0.09f, 0.12f), 0.02f, new Paint(0xFF8A1E, 0.2f, 0.5f, 0.35f));
        builder.Box(new(0.76f, 0.93f, -2.08f), new(0.13f, 0.24f, 0.05f), 0.018f, new Paint(0xE0261C, 0.2f, 0.5f, 0.45f));
    }

    private static void AddRoundLamp(MeshBuilder builder, Vector3 at, float radius, float depth, int segments, float glow)
    {
        Matrix4x4 place = builder.Place;
        // The profile is turned around the x axis, and the rotation points that axis to the front.
        // The old place comes last so that the mirror also acts on the lamp's position; put first,
        // it would leave both headlamps on the same side.
        builder.Place = Matrix4x4.CreateRotationY(-MathF.PI / 2) * Matrix4x4.CreateTranslation(at) * place;
        int mark = builder.Mark;
        builder.Turn([new(-0.02f, radius * 1.02f), new(depth, radius * 1.02f), new(depth + 0.012f, radius * 0.96f), new(depth + 0.006f, radius * 0.84f)], segments, static _ => s_cladding);
        builder.TurnOutward(mark, new Vector3(-0.3f, 0, 0));
        // Rim and lens are turned outward separately, each against a point behind the lamp on its
        // own axis.
        mark = builder.Mark;
        Paint reflector = new(0xBFC6C8, 0.15f, 0.9f, 0.05f);
        Paint lens = new(0xFFF3D0, 0.1f, 0.6f, glow);
        // Starts at the radius where the rim ends, 0.002 behind its edge, so no gap opens between
        // them. The first band is the reflector, the rest glows.
        builder.Turn([new(depth + 0.004f, radius * 0.84f), new(depth + 0.018f, radius * 0.5f), new(depth + 0.024f, 0.0005f)], segments, i => i == 0 ? reflector : lens);
        builder.TurnOutward(mark, new Vector3(-0.5f, 0, 0));
        // Puts back what the caller had, not identity, because the lamp is also built inside the
        // mirrored half.
        builder.Place = place;
    }

    private static void AddSideParts(MeshBuilder builder, CarShape shape, Paint stripe)
    {
        // Door gaps are dark strips 0.012 wide that lie on the paint instead of being cut into it.
        // At 0.002 they are lower than the stripes at 0.003 and the cladding at 0.012, which
        // therefore pass over them.
        foreach (float gap in (ReadOnlySpan<float>)[0.66f, -0.20f, -0.76f])
        {
            AddSidePanel(builder, gap - 0.006f, gap + 0.006f, 0.60f, 1.10f, 0.002f, s_dark);
        }

        AddSidePanel(builder, -0.72f, 0.78f, 0.50f, 0.63f, 0.012f, s_cladding);
        AddSidePanel(builder, -0.70f, 0.66f, 0.70f, 0.735f, 0.003f, stripe);
        AddSidePanel(builder, -0.70f, 0.66f, 0.75f, 0.765f, 0.003f, new Paint(shape.Roof, 0.30f, 0.55f));
        foreach (float handle in (ReadOnlySpan<float>)[-0.08f, -0.64f])
        {
            // The side is measured at the handle's own height and place. With its centre 0.018 out
            // and a thickness of 0.03, the handle clears the paint by 0.003.
            builder.Box(new(Side(1, handle) + 0.018f, 1, handle), new(0.03f, 0.03f, 0.15f), 0.01f, s_cladding);
        }

        builder.Box(new(0.93f, 0.47f, 0.03f), new(0.12f, 0.05f, 1.45f), 0.018f, s_cladding);
        builder.Box(new(1.02f, 1.27f, 0.52f), new(0.17f, 0.15f, 0.08f), 0.03f, s_cladding);
        builder.Box(new(0.91f, 1.22f, 0.54f), new(0.10f, 0.035f, 0.04f), 0.01f, s_cladding);
        builder.Box(new(0.76f, 0.52f, -1.88f), new(0.26f, 0.34f, 0.02f), 0.008f, s_cladding);
    }

    /// <summary>A thin panel that follows the bulge of the side.</summary>
    private static void AddSidePanel(MeshBuilder builder, float rear, float front, float bottom, float top, float off, Paint paint)
    {
        // Long panels are divided so that they bend with the side; one flat quad would sink into
        // the bulge. The division rounds down, so a door gap of 0.012 would get no columns without
        // the minimum of 1, while its height of 0.50 gives 6 rows.
        int columns = Math.Max(1, (int)((front - rear) / 0.12f));
        int rows = Math.Max(1, (int)((top - bottom) / 0.08f));
        Vector3 At(int column, int row)
        {
            float y = bottom + ((top - bottom) * row / rows);
            float z = rear + ((front - rear) * column / columns);
            return new Vector3(Side(y, z) + off, y, z);
        }

        for (int column = 0; column < columns; column++)
        {
            for (int row = 0; row < rows; row++)
            {
                builder.Add(paint, At(column, row), At(column, row + 1), At(column + 1, row + 1), At(column + 1, row));
            }
        }
    }

    private static void AddFrontAndRear(MeshBuilder builder, Paint stripe, int coarseness)
    {
        // A dark block inside the hull, 0.53 to each side of the middle, that blocks the view
        // through the wheel arches. It stays at every level, like the grille's backing and the two
        // bumpers below.
        builder.Box(new(0, 0.70f, 0), new(1.06f, 0.56f, 3.9f), 0.05f, s_dark);
        builder.Box(new(0, 0.905f, 2.108f), new(0.93f, 0.21f, 0.03f), 0.012f, s_dark);
        builder.Box(new(0, 0.63f, 2.20f), new(1.74f, 0.20f, 0.20f), 0.05f, s_cladding);
        builder.Box(new(0, 0.60f, -2.15f), new(1.70f, 0.17f, 0.16f), 0.045f, s_cladding);
        if (coarseness > 0)
        {
            return;
        }

        for (int i = 0; i < 3; i++)
        {
            // The bars lie at 0.845, 0.905 and 0.965, centred on the dark panel behind them, and
            // stand out 0.017 from its face.
            builder.Box(new(0, 0.845f + (i * 0.06f), 2.13f), new(0.86f, 0.018f, 0.02f), 0.006f, s_steel);
        }

        builder.Box(new(0, 0.63f, 2.305f), new(0.62f, 0.10f, 0.03f), 0.012f, s_dark);
        foreach (int side in (ReadOnlySpan<int>)[1, -1])
        {
            builder.Box(new(side * 0.40f, 0.60f, 2.31f), new(0.05f, 0.12f, 0.05f), 0.014f, stripe);
            builder.Box(new(side * 0.34f, 0.80f, 2.27f), new(0.045f, 0.26f, 0.045f), 0.014f, s_cladding);
        }

        builder.Box(new(0, 0.925f, 2.27f), new(0.725f, 0.045f, 0.045f), 0.014f, s_cladding);
        // Tilts the plate under the nose so that its front edge is the higher one. The box is
        // centred on the origin because Place carries the position; set there as well, it would be
        // moved twice.
        builder.Place = Matrix4x4.CreateRotationX(-0.55f) * Matrix4x4.CreateTranslation(0, 0.47f, 2.08f);
        builder.Box(default, new(0.78f, 0.03f, 0.30f), 0.01f, new Paint(0x55585A, 0.35f, 0.5f));
        builder.Place = Matrix4x4.Identity;
    }

    private static void AddBonnet(MeshBuilder builder, Paint paint)
    {
        // Leans the bonnet forward with the falling hull, by about 0.05 over its length of 1.10.
        // The dark vent is placed in the same tilted coordinates and so stays on its surface.
        builder.Place = Matrix4x4.CreateRotationX(0.045f) * Matrix4x4.CreateTranslation(0, 1.165f, 1.36f);
        builder.Box(default, new(0.95f, 0.075f, 1.10f), 0.03f, paint);
        builder.Box(new(0, 0.035f, -0.36f), new(0.46f, 0.02f, 0.16f), 0.008f, s_dark);
        builder.Place = Matrix4x4.Identity;
    }

    private static void AddCabin(MeshBuilder builder, CarShape shape, Paint paint)
    {
        const float beltX = 0.845f;
        const float roofX = 0.735f;
        float roof = shape.RoofHeight;
        Vector3[] Ring(float y, float inset, float radius)
        {
            // 0 at the belt and 1 at the roof; the lowest and the topmost rings lie outside and
            // carry the slope on. RoofHeight must differ from BeltHeight, or this divides by zero.
            float part = (y - BeltHeight) / (roof - BeltHeight);
            float x = beltX + ((roofX - beltX) * part) - inset;
            float rear = shape.CabinRear + ((shape.RoofRear - shape.CabinRear) * part) + inset;
            float front = shape.CabinFront + ((shape.RoofFront - shape.CabinFront) * part) - inset;
            return RoundedRing(y, x, rear, front, radius);
        }

        // Limits how far the last ring draws in: on a roof 1.0 long it takes 0.35 from each end
        // and leaves 0.30, whereas a fixed 0.40 would leave only 0.20, no more than its two corner
        // radii of 0.10.
        float crown = MathF.Min(0.40f, (shape.RoofFront - shape.RoofRear) * 0.35f);
        Paint roofPaint = new(shape.Roof, 0.30f, 0.55f);
        int mark = builder.Mark;
        // The first band is the wall in body paint and all above it has the roof's colour. The
        // negative insets at roof - 0.075 and roof - 0.03 make a lip that overhangs the windows.
        builder.Loft(
            [
                Ring(BeltHeight - 0.05f, 0, 0.07f), Ring(roof - 0.08f, 0, 0.07f), Ring(roof - 0.075f, -0.018f, 0.08f), Ring(roof - 0.03f, -0.012f, 0.08f),
                Ring(roof + 0.005f, 0.012f, 0.08f), Ring(roof + 0.028f, 0.055f, 0.09f), Ring(roof + 0.042f, 0.16f, 0.12f), Ring(roof + 0.048f, crown, 0.10f),
            ],
            true, (ring, _) => ring == 0 ? paint : roofPaint, endCap: true);
        Vector3 inside = new(0, 1.4f, (shape.CabinFront + shape.CabinRear) / 2);
        builder.TurnOutward(mark, inside);

        // The height of the second ring, where the straight wall ends. The panes are spanned
        // between the belt and this line, so they lie flat on the wall, below the lip.
        float top = roof - 0.08f;
        float up = (top - BeltHeight) / (roof - BeltHeight);
        float topX = beltX + ((roofX - beltX) * up);
        float topRear = shape.CabinRear + ((shape.RoofRear - shape.CabinRear) * up);
        float topFront = shape.CabinFront + ((shape.RoofFront - shape.CabinFront) * up);
        foreach (int side in (ReadOnlySpan<int>)[1, -1])
        {
            // The first corner is at the rear and the second at the front, so a window's left and
            // right are counted from the rear on both sides of the car.
            Pane wall = new(new(side * beltX, BeltHeight, shape.CabinRear), new(side * beltX, BeltHeight, shape.CabinFront), new(side * topX, top, topFront), new(side * topX, top, topRear), inside);
            AddSideWindows(builder, wall, shape.RearPanes);
        }

        AddWindow(builder, new Pane(new(-beltX, BeltHeight, shape.CabinFront), new(beltX, BeltHeight, shape.CabinFront), new(topX, top, topFront), new(-topX, top, topFront), inside), 0.075f, 0.925f, 0.09f, 0.93f);
        AddWindow(builder, new Pane(new(-beltX, BeltHeight, shape.CabinRear), new(beltX, BeltHeight, shape.CabinRear), new(topX, top, topRear), new(-topX, top, topRear), inside), 0.10f, 0.90f, 0.15f, 0.90f);
    }

    private static void AddSideWindows(MeshBuilder builder, Pane wall, int rearPanes)
    {
        // Only 1 gives a single long window; every other number, 0 included, gives three. The
        // painted pillars between them are 0.04 of the wall less a rim on each side: on a wall 2.0
        // long, 0.08 - 0.044 = 0.036.
        switch (rearPanes)
        {
            case 1:
                AddWindow(builder, wall, 0.12f, 0.86f, 0.10f, 0.92f);
                break;
            default:
                AddWindow(builder, wall, 0.64f, 0.915f, 0.10f, 0.92f);
                AddWindow(builder, wall, 0.385f, 0.60f, 0.10f, 0.92f);
                AddWindow(builder, wall, 0.06f, 0.345f, 0.10f, 0.92f);
                break;
        }
    }

    private static Vector3[] RoundedRing(float y, float x, float rear, float front, float radius)
    {
        List<Vector3> ring = [];
        ReadOnlySpan<Vector2> middles = [new(x - radius, front - radius), new(-x + radius, front - radius), new(-x + radius, rear + radius), new(x - radius, rear + radius)];
        for (int corner = 0; corner < 4; corner++)
        {
            // Each corner gives 5 points, its two ends included, so every ring has 20 and they can
            // be lofted whatever their radius. The radius may not exceed half the ring's width or
            // length, or the corner middles would pass each other.
            for (int i = 0; i <= 4; i++)
            {
                (float sine, float cosine) = MathF.SinCos((corner + (i / 4f)) * MathF.PI / 2);
                ring.Add(new Vector3(middles[corner].X + (radius * cosine), y, middles[corner].Y + (radius * sine)));
            }
        }

        return [.. ring];
    }

    /// <summary>Glass that stands a little proud on a black rim. The edges are parts of the wall's width and height.</summary>
    private static void AddWindow(MeshBuilder builder, Pane wall, float left, float right, float bottom, float top)
    {
        float rimX = 0.022f / wall.Width;
        float rimY = 0.022f / wall.Height;
        // The rim's larger radius keeps the black border even round the corners. It lies 0.004
        // below the glass, so the two surfaces don't flicker against each other.
        AddPanel(builder, wall, left - rimX, right + rimX, bottom - rimY, top + rimY, 0.06f, 0.004f, s_cladding);
        AddPanel(builder, wall, left, right, bottom, top, 0.045f, 0.008f, s_glass);
    }

    private static void AddPanel(MeshBuilder builder, Pane wall, float left, float right, float bottom, float top, float radius, float off, Paint paint)
    {
        // Positions on the wall are parts of its size, so a length must be divided by width or
        // height to come out as a round corner and not an oval one.
        float radiusX = radius / wall.Width;
        float radiusY = radius / wall.Height;
        List<Vector3> corners = [];
        ReadOnlySpan<Vector2> middles = [new(right - radiusX, top - radiusY), new(left + radiusX, top - radiusY), new(left + radiusX, bottom + radiusY), new(right - radiusX, bottom + radiusY)];
        for (int corner = 0; corner < 4; corner++)
        {
            for (int i = 0; i <= 4; i++)
            {
                (float sine, float cosine) = MathF.SinCos((corner + (i / 4f)) * MathF.PI / 2);
                corners.Add(wall.At(middles[corner].X + (radiusX * cosine), middles[corner].Y + (radiusY * sine)) + (wall.Outward * off));
            }
        }

        int mark = builder.Mark;
        builder.Add(paint, [.. corners]);
        builder.TurnOutward(mark, wall.Inside);
    }

    private static void AddExtras(MeshBuilder builder, CarShape shape, Paint stripe, int coarseness)
    {
        if (shape.HasRack)
        {
            AddRack(builder, shape.RoofHeight + 0.12f, stripe, coarseness);
        }

        if (shape.HasBed)
        {
            AddBed(builder, shape);
        }

        if (shape.HasSnorkel)
        {
            builder.Box(new(0.885f, 1.42f, 0.62f), new(0.06f, 0.72f, 0.07f), 0.02f, s_cladding);
            builder.Box(new(0.875f, 1.82f, 0.64f), new(0.085f, 0.12f, 0.12f), 0.025f, s_cladding);
        }

        if (shape.HasSpoiler)
        {
            builder.Box(new(0, 1.44f, -2.0f), new(1.5f, 0.035f, 0.26f), 0.015f, s_cladding);
            foreach (int side in (ReadOnlySpan<int>)[1, -1])
            {
                builder.Box(new(side * 0.55f, 1.31f, -1.98f), new(0.035f, 0.26f, 0.14f), 0.012f, s_cladding);
            }
        }

        if (shape.HasSpareWheel)
        {
            // Scaled and turned before it is moved, so the position is in the car's own measures.
            // The quarter turn brings the wheel's axle from x to z, flat against the rear.
            builder.Place = Matrix4x4.CreateScale(0.92f) * Matrix4x4.CreateRotationY(MathF.PI / 2) * Matrix4x4.CreateTranslation(0.12f, 1.05f, -2.20f);
            // Takes the level as it is, so at 0 the spare gets finer detail than the standing
            // wheels, which AddWheels holds at 1 or coarser.
            CarWheels.AddTo(builder, new Paint(shape.Roof, 0.35f, 0.35f), coarseness);
            builder.Place = Matrix4x4.Identity;
        }
    }

    private static void AddWheels(MeshBuilder builder, int coarseness)
    {
        foreach (Vector3 place in CarShape.WheelPlaces)
        {
            // Nobody looks closely at a car that only stands there: a tyre without lugs does.
            builder.Place = Matrix4x4.CreateTranslation(place);
            CarWheels.AddTo(builder, new Paint(0xC9C0B2, 0.35f, 0.35f), Math.Max(1, coarseness));
        }

        builder.Place = Matrix4x4.Identity;
    }

    private static void AddRack(MeshBuilder builder, float height, Paint stripe, int coarseness)
    {
        foreach (int side in (ReadOnlySpan<int>)[1, -1])
        {
            builder.Box(new(side * 0.60f, height, -0.80f), new(0.035f, 0.035f, 1.75f), 0.012f, s_cladding);
            for (int i = 0; i < 3; i++)
            {
                // The feet reach down to 0.015 above RoofHeight, a little into the domed roof, so
                // none of them seems to float.
                builder.Box(new(side * 0.60f, height - 0.05f, -1.5f + (i * 0.72f)), new(0.03f, 0.11f, 0.05f), 0.01f, s_cladding);
            }
        }

        for (int i = 0; i < 7; i++)
        {
            // Seven bars from z = -1.62 to 0, inside the side rails, which run from -1.675 to
            // 0.075. Their upper faces are at height + 0.003, and the load starts just above that.
            builder.Box(new(0, height - 0.008f, -1.62f + (i * 0.27f)), new(1.18f, 0.022f, 0.04f), 0.008f, s_cladding);
        }

        builder.Box(new(-0.18f, height + 0.11f, -1.15f), new(0.62f, 0.20f, 0.52f), 0.05f, new Paint(0xC98A3C));
        // The strap shares the box's centre and is slightly wider and higher, so it shows around
        // it without lying in the same plane.
        builder.Box(new(-0.18f, height + 0.11f, -1.15f), new(0.64f, 0.205f, 0.05f), 0.01f, new Paint(0x5A3A20));
        builder.Box(new(0.34f, height + 0.10f, -1.05f), new(0.20f, 0.19f, 0.38f), 0.03f, stripe with { Roughness = 0.5f, Reflection = 0.3f });
        builder.Box(new(-0.10f, height + 0.075f, -0.55f), new(0.9f, 0.13f, 0.30f), 0.06f, new Paint(0x6A7250, 0.95f));
        builder.Box(new(0, height + 0.01f, 0.10f), new(1.16f, 0.05f, 0.05f), 0.015f, s_cladding);
        for (int i = 0; i < 4; i++)
        {
            AddRoundLamp(builder, new Vector3(-0.42f + (i * 0.28f), height + 0.055f, 0.13f), 0.092f, 0.03f, coarseness == 0 ? 20 : 8, 0.55f);
        }
    }

    /// <summary>An open load bed: walls on the hull's flat top, a roll bar and what is carried.</summary>
    private static void AddBed(MeshBuilder builder, CarShape shape)
    {
        // The bed fills what the cabin leaves free, 0.04 behind it. With CabinRear at -0.5, front
        // is -0.54, the length 1.46 and the middle -1.27. CabinRear has to lie well ahead of
        // -1.96, or the length reaches zero.
        float front = shape.CabinRear - 0.04f;
        const float rear = -2.0f;
        float middle = (front + rear) / 2;
        float length = front - rear;
        // Repeats the body paint from Build, IsMain included; change both together, or the bed's
        // walls will differ from the hull.
        Paint paint = new(shape.Paint, 0.30f, 0.55f) { IsMain = true };
        builder.Box(new(0, 1.205f, middle), new(1.42f, 0.03f, length - 0.10f), 0.01f, s_dark);
        foreach (int side in (ReadOnlySpan<int>)[1, -1])
        {
            builder.Box(new(side * 0.79f, 1.245f, middle), new(0.10f, 0.17f, length), 0.03f, paint);
            builder.Box(new(side * 0.79f, 1.335f, middle), new(0.085f, 0.02f, length - 0.05f), 0.008f, s_cladding);
            builder.Box(new(side * 0.66f, 1.50f, front - 0.10f), new(0.07f, 0.62f, 0.07f), 0.025f, s_cladding);
        }

        builder.Box(new(0, 1.245f, rear + 0.04f), new(1.5f, 0.17f, 0.08f), 0.03f, paint);
        // As wide as the posts are apart with their thickness, 2 × 0.66 + 0.07 = 1.39, so its ends
        // are flush with them.
        builder.Box(new(0, 1.80f, front - 0.10f), new(1.39f, 0.07f, 0.07f), 0.025f, s_cladding);
        for (int i = 0; i < 2; i++)
        {
            AddRoundLamp(builder, new Vector3(-0.2f + (i * 0.4f), 1.90f, front - 0.08f), 0.085f, 0.03f, 14, 0.55f);
        }

        builder.Box(new(-0.32f, 1.36f, middle - 0.15f), new(0.55f, 0.30f, 0.42f), 0.03f, new Paint(0x6A7250, 0.9f));
        // A quarter turn around z lays the carried wheel on its side, with its axle upright.
        builder.Place = Matrix4x4.CreateScale(0.86f) * Matrix4x4.CreateRotationZ(MathF.PI / 2) * Matrix4x4.CreateTranslation(0.30f, 1.35f, middle - 0.05f);
        CarWheels.AddTo(builder, new Paint(0xC9C0B2, 0.35f, 0.35f), 1);
        builder.Place = Matrix4x4.Identity;
    }
}
