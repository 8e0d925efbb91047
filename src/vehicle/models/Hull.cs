using System.Numerics;
using Tovan.Engine.Picture;
using Tovan.Engine.Terrain;

namespace Tovan.Vantorra.Car.Models;

/// <summary>The lower body: cross-sections along the car, drawn by three lines. Wheel arches, doors and lids are cut into it.</summary>
public sealed class Hull : CarPart
{
    private List<float> _places = [];
    private CarSketch _car = null!;

    public Hull() => Paint = "paint";

    /// <summary>The height of the upper edge; its ends are the car's ends.</summary>
    public Profile Top { get; set; } = Profile.Parse("-2 1.15, 2 1.1");

    public Profile Floor { get; set; } = Profile.Parse("0.45");

    /// <summary>From the middle to the side, where the body is widest.</summary>
    public Profile Width { get; set; } = Profile.Parse("0.88");

    /// <summary>How much the sides bulge.</summary>
    public float Bulge { get; set; } = 0.26f;

    /// <summary>How much higher the middle of the top is than its sides; below 0 the wings stand above the bonnet.</summary>
    public Profile Crown { get; set; } = Profile.Parse("0.026");

    /// <summary>How round the upper edges are.</summary>
    public float Shoulder { get; set; } = 0.09f;

    /// <summary>Room between tyre and arch; 0 for wheels that stand free.</summary>
    public float Arch { get; set; } = 0.11f;

    /// <summary>2 is a round arch, more is squarer.</summary>
    public float ArchPower { get; set; } = 2.7f;

    /// <summary>Width of the rims around the arches.</summary>
    public float Flare { get; set; } = 0.06f;

    public string FlarePaint { get; set; } = "dark";

    /// <summary>How far the top of the nose leans forward per metre of height, and how much its corners are drawn back.</summary>
    public float NoseLean { get; set; }

    public float NoseRound { get; set; } = 0.08f;

    public float TailLean { get; set; }

    public float TailRound { get; set; } = 0.05f;

    /// <summary>The colour of the lower side, above the sill.</summary>
    public string Lower { get; set; } = "";

    /// <summary>Doors on each side: rear and front end.</summary>
    public Vector2[] Doors { get; set; } = [];

    /// <summary>Rear and front end of the bonnet; equal for none.</summary>
    public Vector2 Bonnet { get; set; }

    public string BonnetPaint { get; set; } = "";

    /// <summary>Rear and front end of the boot lid; equal for none.</summary>
    public Vector2 Boot { get; set; }

    /// <summary>An open cockpit or load bed: rear end, front end, depth.</summary>
    public Vector3[] Hollows { get; set; } = [];

    public float Front => Top.End - 0.055f;

    public float Rear => Top.Start + 0.055f;

    /// <summary>Half the width at a height.</summary>
    public float SideAt(float y, float z)
    {
        float waist = Floor.At(z) + ((Top.At(z) - Floor.At(z)) * 0.55f);
        return Width.At(z) - (Bulge * (y - waist) * (y - waist));
    }

    /// <summary>A point on the front, or with <paramref name="end"/> -1 on the rear.</summary>
    public Vector3 Face(float x, float y, int end = 1) => Bend(new Vector3(x, y, end > 0 ? Top.End : Top.Start));

    /// <summary>A point on the right side.</summary>
    public Vector3 OnSide(float y, float z) => Bend(new Vector3(SideAt(y, z), y, z));

    /// <summary>Whether a height lies above the wheel arches and the floor.</summary>
    public bool IsSolid(float y, float z, float around) => y > Floor.At(z) && y > MathF.Max(ArchAt(z - around), ArchAt(z + around)) + 0.02f;

    public override void Build(CarSketch car)
    {
        _car = car;
        _places = Places();
        Paint under = car.Paint("black");
        Paint inside = car.Paint("inside");
        Paint main = car.Paint(Paint);
        Paint lower = Lower.Length > 0 ? car.Paint(Lower) : main;
        List<Vector3[]> rings = [.. _places.Select(z => Section(z, z, 0))];

        // The ends are rounded off by two narrower rings each.
        int before = car.Coarseness == 2 ? 0 : 2;
        if (before > 0)
        {
            rings.InsertRange(0, [Section(Rear, Rear - 0.055f, 0.07f), Section(Rear, Rear - 0.036f, 0.024f)]);
            rings.AddRange([Section(Front, Front + 0.036f, 0.024f), Section(Front, Front + 0.055f, 0.07f)]);
        }

        int side = car.Coarseness == 2 ? 1 : 3;
        int top = rings[0].Length - 3;
        Paint At(int ring, int corner)
        {
            float z = ring < before || ring - before >= _places.Count - 1 ? float.NaN : (_places[ring - before] + _places[ring - before + 1]) / 2;
            if (corner < side)
            {
                return under;
            }

            if (corner >= top && Hollows.Any(h => z > h.X && z < h.Y))
            {
                return inside;
            }

            bool isOpen = car.Coarseness == 0 && ((corner > side && corner < top - 2 && Doors.Any(d => z > d.X && z < d.Y)) || (corner >= top && (IsIn(Bonnet, z) || IsIn(Boot, z))));
            return isOpen ? under : corner >= top && BonnetPaint.Length > 0 && IsIn(Bonnet, z) ? car.Paint(BonnetPaint) : corner <= side ? lower : main;
        }

        car.Both(() =>
        {
            MeshBuilder builder = car.Piece(Piece);
            builder.Loft(rings, false, At, isFlipped: true);
            End(builder, rings[^1], main, true);
            End(builder, rings[0], main, false);
            if (Arch > 0 && Flare > 0)
            {
                AddFlares(car);
            }

            if (car.Coarseness > 0)
            {
                return;
            }

            for (int i = 0; i < Doors.Length; i++)
            {
                string name = (i == 0 ? "Door" : "RearDoor") + (car.Side > 0 ? "Right" : "Left");
                Panel(name, Doors[i], side + 1, top - 2, main, new Vector3(0.005f, 0, 0));
                float handle = Doors[i].X + 0.14f;
                float y = Top.At(handle) - 0.19f;
                car.Box(name, new Vector3(SideAt(y, handle) + 0.012f, y, handle), new Vector3(0.03f, 0.028f, 0.14f), car.Paint("dark"));
            }

            Panel("Bonnet", Bonnet, top, top + 2, BonnetPaint.Length > 0 ? car.Paint(BonnetPaint) : main, new Vector3(0, 0.006f, 0));
            Panel("Boot", Boot, top, top + 2, main, new Vector3(0, 0.006f, 0));
        });

        // Without a bonnet the camera looks from the edge of the nose.
        float view = Bonnet.X != Bonnet.Y ? Bonnet.X + 0.2f : Top.End + 0.05f;
        car.Anchors["EngineSmoke"] = new Vector3(0, Top.At(view) + 0.12f, (view + Front) / 2);
        car.Anchors["BonnetCamera"] = new Vector3(0, EyeAt(view), view);
        car.Anchors["BumperCamera"] = new Vector3(0, Floor.At(Front) + 0.25f, Top.End + 0.15f);
    }

    /// <summary>High enough over the bonnet for the way to fill the picture, not the paint.</summary>
    private float EyeAt(float view)
    {
        const float LeastSlopeToPaint = 0.36f;
        float eye = Top.At(view) + 0.12f;
        foreach (float z in _places)
        {
            eye = z > view ? MathF.Max(eye, Top.At(z) + ((z - view) * LeastSlopeToPaint)) : eye;
        }

        return eye;
    }

    private static bool IsIn(Vector2 span, float z) => z > span.X && z < span.Y;

    private float ArchAt(float z)
    {
        float highest = 0;
        for (int i = 0; Arch > 0 && i < _car.Wheels.Axles.Length; i++)
        {
            float radius = _car.Wheels.RadiusOf(i);
            float part = MathF.Abs(z - _car.Wheels.Axles[i]) / (radius + Arch);
            if (part < 1)
            {
                highest = MathF.Max(highest, radius + ((radius + Arch) * MathF.Pow(1 - MathF.Pow(part, ArchPower), 1 / ArchPower)));
            }
        }

        return highest;
    }

    /// <summary>Where to cut: at the ends of doors, lids and hollows, close together around the wheels, evenly elsewhere.</summary>
    private List<float> Places()
    {
        int coarseness = _car.Coarseness;
        List<float> places = [Rear, Front];
        foreach (Vector3 hollow in Hollows)
        {
            // From far away a dark sheet will do.
            places.AddRange(coarseness == 2 ? [hollow.X, hollow.Y] : [hollow.X - 0.004f, hollow.X + 0.004f, hollow.Y - 0.004f, hollow.Y + 0.004f]);
        }

        if (coarseness == 0)
        {
            places.AddRange(Doors.Append(Bonnet).Append(Boot).Where(static p => p.X != p.Y).SelectMany(static p => new[] { p.X, p.Y }));
        }

        void AddUnlessNear(float z, float room)
        {
            if (z > Rear && z < Front && places.TrueForAll(p => MathF.Abs(p - z) > room))
            {
                places.Add(z);
            }
        }

        int perArch = coarseness == 0 ? 5 : coarseness == 1 ? 3 : 1;
        for (int axle = 0; Arch > 0 && axle < _car.Wheels.Axles.Length; axle++)
        {
            for (int i = -perArch; i <= perArch; i++)
            {
                AddUnlessNear(_car.Wheels.Axles[axle] + ((_car.Wheels.RadiusOf(axle) + Arch) * MathF.Sin((float)i / perArch * MathF.PI / 2)), 0.012f);
            }
        }

        float step = coarseness == 0 ? 0.26f : coarseness == 1 ? 0.45f : 1.3f;
        for (float z = Rear + step; z < Front; z += step)
        {
            AddUnlessNear(z, step * 0.6f);
        }

        places.Sort();
        return places;
    }

    /// <summary>Half a cross-section, from the middle of the floor over the side to the middle of the top.</summary>
    private Vector3[] Section(float z, float at, float inset)
    {
        float top = Top.At(z) - inset;
        float bottom = MathF.Min(MathF.Max(Floor.At(z), ArchAt(z)) + inset, top - 0.06f);
        float X(float y) => SideAt(y, z) - inset;
        float low = MathF.Min(bottom + 0.045f, top - 0.05f);
        float high = MathF.Max(low + 0.01f, top - (Shoulder * 0.95f));
        float edge = X(top);
        float crown = Crown.At(z);
        bool isArch = bottom > Floor.At(z) + inset + 0.02f;
        float inner = MathF.Min(_car.Wheels.Inside - 0.06f, X(bottom) - 0.09f);
        float floor = isArch ? Floor.At(z) + inset : bottom;
        Vector3 hollow = _car.Coarseness == 2 ? default : Array.Find(Hollows, h => z > h.X && z < h.Y);
        Vector3[] topCorners = hollow.Z > 0
            ? [new(edge - 0.12f, top, at), new(edge - 0.13f, top - hollow.Z, at), new(0, top - hollow.Z, at)]
            : [new(edge - (Shoulder * 1.5f), top, at), new(edge * 0.52f, top + (crown * 0.8f), at), new(0, top + crown, at)];
        Vector3[] corners = _car.Coarseness == 2
            ?
            [
                new(inner, floor, at), new(X(low), low, at), new(X((low + high) / 2), (low + high) / 2, at), new(X(high), high, at), .. topCorners,
            ]
            :
            [
                new(0, floor, at), new(inner, floor, at), new(isArch ? inner : X(bottom) - 0.04f, bottom, at), new(X(low), low, at),
                new(X(low + ((high - low) * 0.26f)), low + ((high - low) * 0.26f), at), new(X((low + high) / 2), (low + high) / 2, at), new(X(high), high, at),
                new(edge - (Shoulder * 0.25f), top - (Shoulder * 0.38f), at), new(edge - (Shoulder * 0.75f), top - (Shoulder * 0.07f), at), .. topCorners,
            ];
        for (int i = 0; i < corners.Length; i++)
        {
            corners[i].X = MathF.Max(0, corners[i].X);
            corners[i] = Bend(corners[i]);
        }

        return corners;
    }

    private Vector3 Bend(Vector3 point)
    {
        float front = Land.Rise(Front - 0.6f, Front, point.Z);
        float rear = Land.Rise(-Rear - 0.6f, -Rear, -point.Z);
        float across = point.X / Width.At(point.Z);
        float above = point.Y - ((Top.At(point.Z) + Floor.At(point.Z)) / 2);
        point.Z += (front * ((NoseLean * above) - (NoseRound * across * across))) - (rear * ((TailLean * above) - (TailRound * across * across)));
        return point;
    }

    /// <summary>A sheet of its own over a hole in the hull; the gap around it shows dark.</summary>
    private void Panel(string name, Vector2 span, int from, int to, Paint paint, Vector3 off)
    {
        if (span.X == span.Y)
        {
            return;
        }

        // Lids are seen at a flat angle: their gaps must be wider to show.
        float gap = off.X > 0 ? 0.009f : 0.014f;
        List<float> places = [span.X + gap, .. _places.Where(z => z > span.X + 0.02f && z < span.Y - 0.02f), span.Y - gap];
        Vector3 under = off * -4;
        List<Vector3[]> rings = [];
        foreach (float z in places)
        {
            Vector3[] section = Section(z, z, 0)[from..(to + 1)];
            section[0] = Vector3.Lerp(section[0], section[1], gap / Vector3.Distance(section[0], section[1]));
            if (off.X > 0)
            {
                section[^1] = Vector3.Lerp(section[^1], section[^2], gap / Vector3.Distance(section[^1], section[^2]));
            }

            Vector3[] sheet = [.. section.Select(corner => corner + off)];
            rings.Add(off.X > 0 ? [sheet[0] + under, .. sheet, sheet[^1] + under] : [sheet[0] + under, .. sheet]);
        }

        rings.Insert(0, [.. rings[0].Select(corner => corner + under)]);
        rings.Add([.. rings[^1].Select(corner => corner + under)]);
        _car.Piece(name).Loft(rings, false, (_, _) => paint, isFlipped: true);
    }

    private static void End(MeshBuilder builder, Vector3[] section, Paint paint, bool isFront)
    {
        // From far away the floor has no middle, but the ends are seen.
        section = section[0].X > 0 ? [section[0] with { X = 0 }, .. section] : section;
        for ((int low, int high) = (0, section.Length - 1); low + 1 < high; low++, high--)
        {
            Vector3[] strip = low + 1 == high - 1 ? [section[low], section[low + 1], section[high]] : [section[low], section[low + 1], section[high - 1], section[high]];
            if (!isFront)
            {
                Array.Reverse(strip);
            }

            builder.Add(paint, strip);
        }
    }

    private void AddFlares(CarSketch car)
    {
        int steps = car.Coarseness == 0 ? 13 : car.Coarseness == 1 ? 7 : 3;
        Paint paint = car.Paint(FlarePaint);
        for (int axle = 0; axle < car.Wheels.Axles.Length; axle++)
        {
            float radius = car.Wheels.RadiusOf(axle);
            float middle = car.Wheels.Axles[axle];

            // No lower than the sill that it runs into.
            float Start(float z) => MathF.Asin(Math.Clamp((Floor.At(z) - radius) / (radius + Arch), 0.05f, 0.9f));
            float from = Start(middle + radius + Arch);
            float to = MathF.PI - Start(middle - radius - Arch);
            List<Vector3[]> rings = [];
            for (int i = 0; i <= steps; i++)
            {
                (float sine, float cosine) = MathF.SinCos(from + ((to - from) * i / steps));
                float reach = (radius + Arch) * MathF.Pow(MathF.Pow(MathF.Abs(cosine), ArchPower) + MathF.Pow(sine, ArchPower), -1 / ArchPower);
                Vector3 At(float further, float off)
                {
                    float y = radius + (sine * (reach + further));
                    float z = middle + (cosine * (reach + further));
                    return Bend(new Vector3(SideAt(Math.Clamp(y, Floor.At(z), Top.At(z) - 0.05f), z) + off, y, z));
                }

                rings.Add(car.Coarseness == 2
                    ? [At(-0.01f, Flare), At(0.08f, 0)]
                    : [At(-0.012f, -0.10f), At(-0.012f, Flare * 0.9f), At(0.05f, Flare), At(0.085f, 0)]);
            }

            car.Piece(Piece).Loft(rings, false, (_, _) => paint);
        }
    }
}
