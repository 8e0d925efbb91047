/*
 * Builds a cabin as one lofted shell and then lays flat window sheets on its sloping walls. Build
 * stacks rounded rings from just below the belt line to just above the roof, each blended between
 * the belt and roof values by its height. The same blending gives the wall corners that AddWindow
 * works on, so the glass follows the slope. The rim joins the cabin's own piece and the glass goes
 * into a separate one. The sketch's Coarseness thins the corners and drops the rims at level 2.
 */
using System.Numerics;
using Tovan.Engine.Picture;

namespace Tovan.Vantorra.Car.Models;

/// <summary>A closed cabin with its windows. Pairs are the values at the belt line and at the roof.</summary>
public sealed class Cabin : CarPart
{
    public Cabin() => Paint = "paint";

    public string Roof { get; set; } = "second";

    /// <summary>
    /// The two must differ, because Build divides by their distance to blend the other pairs.
    /// </summary>
    public Vector2 Height { get; set; } = new(1.1f, 1.7f);

    public Vector2 Front { get; set; } = new(0.8f, 0.25f);

    public Vector2 Rear { get; set; } = new(-1.9f, -1.8f);

    public Vector2 Width { get; set; } = new(0.82f, 0.70f);

    /// <summary>How round its corners are, seen from above.</summary>
    public float Corner { get; set; } = 0.09f;

    /// <summary>Where the side's windows end, as parts of its length from the rear: "from to, from to".</summary>
    public Vector2[] Windows { get; set; } = [new(0.06f, 0.45f), new(0.50f, 0.92f)];

    public bool HasRearWindow { get; set; } = true;

    public bool HasWindscreen { get; set; } = true;

    /// <summary>Lower and upper end of the glass, as parts of the height.</summary>
    public Vector2 Glass { get; set; } = new(0.08f, 0.90f);

    public override void Build(CarSketch car)
    {
        float belt = Height.X;
        float roof = Height.Y;
        int arc = car.Coarseness == 0 ? 3 : car.Coarseness == 1 ? 2 : 0;
        // Heights outside belt and roof carry the slope on: with the defaults y = 1.0 gives part =
        // -1/6 and a half width of 0.84. A positive inset draws all four sides in, a negative one
        // makes the roof's edge overhang.
        Vector3[] Ring(float y, float inset)
        {
            float part = (y - belt) / (roof - belt);
            return Rounded(y, Mix(Width, part) - inset, Mix(Rear, part) + inset, Mix(Front, part) - inset, Corner, arc);
        }

        MeshBuilder body = car.Piece(Piece);
        Paint wall = car.Paint(Paint);
        Paint top = car.Paint(Roof);
        Vector3 inside = new(0, (belt + roof) / 2, (Front.X + Rear.X + Front.Y + Rear.Y) / 4);
        // The top ring draws in by at most 35% of the roof's length at each end, so about 30% is
        // left and the ends can't cross. The default length of 2.05 would give 0.72 and is held at
        // 0.4.
        float flat = MathF.Min(0.4f, (Front.Y - Rear.Y) * 0.35f);
        List<Vector3[]> rings = car.Coarseness == 2
            ? [Ring(belt - 0.1f, 0), Ring(roof - 0.06f, 0), Ring(roof, 0.03f)]
            : [Ring(belt - 0.1f, 0), Ring(roof - 0.065f, 0), Ring(roof - 0.060f, -0.014f), Ring(roof - 0.022f, -0.008f), Ring(roof + 0.006f, 0.020f), Ring(roof + 0.026f, 0.075f), Ring(roof + 0.040f, flat)];
        int mark = body.Mark;
        body.Loft(rings, true, (ring, _) => ring == 0 ? wall : top, endCap: true);
        body.TurnOutward(mark, inside);

        // Up to this height the wall is straight; above it the shell curves, and a flat pane would
        // no longer lie on it.
        float glassTop = roof - 0.065f;
        float up = (glassTop - belt) / (roof - belt);
        Vector3 Low(float x, float z) => new(x * Width.X, belt, z);
        Vector3 High(float x, float z) => new(x * Mix(Width, up), glassTop, z);
        Pane Wall(float x1, Vector2 z1, float x2, Vector2 z2) => new(Low(x1, z1.X), Low(x2, z2.X), High(x2, Mix(z2, up)), High(x1, Mix(z1, up)), inside);
        foreach (int side in (ReadOnlySpan<int>)[1, -1])
        {
            Pane pane = Wall(side, Rear, side, Front);
            foreach (Vector2 window in Windows)
            {
                AddWindow(car, side > 0 ? "GlassRight" : "GlassLeft", pane, window.X, window.Y);
            }
        }

        // The anchors depend on the windscreen: a cabin without one sets neither of them here.
        if (HasWindscreen)
        {
            AddWindow(car, "GlassFront", Wall(-1, Front, 1, Front), 0.06f, 0.94f);
            car.Anchors["DriverEye"] = new Vector3(-0.36f, belt + 0.28f, Front.Y - 0.25f);
            car.Anchors["Roof"] = new Vector3(0, roof + 0.05f, (Front.Y + Rear.Y) / 2);
        }

        if (HasRearWindow)
        {
            AddWindow(car, "GlassRear", Wall(-1, Rear, 1, Rear), 0.09f, 0.91f);
        }
    }

    private static float Mix(Vector2 pair, float part) => pair.X + ((pair.Y - pair.X) * part);

    private static Vector3[] Rounded(float y, float x, float rear, float front, float radius, int arc)
    {
        List<Vector3> ring = [];
        ReadOnlySpan<Vector2> middles = [new(x - radius, front - radius), new(-x + radius, front - radius), new(-x + radius, rear + radius), new(x - radius, rear + radius)];
        for (int corner = 0; corner < 4; corner++)
        {
            // With arc = 0 a corner is a single point at 45 degrees, so a ring has 4 points
            // instead of 16 or 12. Rings of one loft share the same arc and so match point for
            // point.
            for (int i = 0; i <= arc; i++)
            {
                (float sine, float cosine) = MathF.SinCos((corner + (arc == 0 ? 0.5f : i / (float)arc)) * MathF.PI / 2);
                ring.Add(new Vector3(middles[corner].X + (radius * cosine), y, middles[corner].Y + (radius * sine)));
            }
        }

        return [.. ring];
    }

    /// <summary>Glass that stands a little proud on a black rim.</summary>
    private void AddWindow(CarSketch car, string glass, Pane wall, float left, float right)
    {
        float rimX = 0.02f / wall.Width;
        float rimY = 0.02f / wall.Height;
        // The rim reaches 0.02 past the glass and stands 0.004 off the wall against the glass's
        // 0.009, so the two never share a plane.
        if (car.Coarseness < 2)
        {
            AddSheet(car, Piece, wall, left - rimX, right + rimX, Glass.X - rimY, Glass.Y + rimY, 0.055f, 0.004f, car.Paint("dark"));
        }

        AddSheet(car, glass, wall, left, right, Glass.X, Glass.Y, 0.045f, 0.009f, car.Paint("glass"));
    }

    private static void AddSheet(CarSketch car, string piece, Pane wall, float left, float right, float bottom, float top, float radius, float off, Paint paint)
    {
        int arc = car.Coarseness == 0 ? 3 : 0;
        // At takes parts of the wall, so the radius is divided by width and height separately;
        // otherwise corners would be stretched. Without an arc it is zero, which leaves a square
        // sheet of full size.
        float radiusX = arc == 0 ? 0 : radius / wall.Width;
        float radiusY = arc == 0 ? 0 : radius / wall.Height;
        List<Vector3> sheet = [];
        ReadOnlySpan<Vector2> middles = [new(right - radiusX, top - radiusY), new(left + radiusX, top - radiusY), new(left + radiusX, bottom + radiusY), new(right - radiusX, bottom + radiusY)];
        for (int corner = 0; corner < 4; corner++)
        {
            for (int i = 0; i <= arc; i++)
            {
                (float sine, float cosine) = MathF.SinCos((corner + (arc == 0 ? 0 : i / (float)arc)) * MathF.PI / 2);
                sheet.Add(wall.At(middles[corner].X + (radiusX * cosine), middles[corner].Y + (radiusY * sine)) + (wall.Outward * off));
            }
        }

        MeshBuilder builder = car.Piece(piece);
        int mark = builder.Mark;
        builder.Add(paint, [.. sheet]);
        builder.TurnOutward(mark, wall.Inside);
    }
}
