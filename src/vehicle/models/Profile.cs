using System.Numerics;
using Tovan.Engine.Content;

namespace Tovan.Vantorra.Car.Models;

/// <summary>A smooth line along the car, written as "z value, z value"; one number alone is a straight line.</summary>
public sealed class Profile(params Vector2[] knots)
{
    public float Start => knots[0].X;

    public float End => knots[^1].X;

    public static Profile Parse(string text) => text.Trim().Contains(' ')
        ? new Profile([.. ContentValues.Parse<Vector2[]>(text).OrderBy(static knot => knot.X)])
        : new Profile(new Vector2(0, ContentValues.Parse<float>(text)));

    /// <summary>Never swings beyond its knots: what is drawn level stays level.</summary>
    public float At(float z)
    {
        if (z <= Start || knots.Length == 1)
        {
            return knots[0].Y;
        }

        int i = 1;
        while (i < knots.Length && knots[i].X < z)
        {
            i++;
        }

        if (i == knots.Length)
        {
            return knots[^1].Y;
        }

        float length = knots[i].X - knots[i - 1].X;
        float t = (z - knots[i - 1].X) / length;
        float from = Slope(i - 1) * length;
        float to = Slope(i) * length;
        float a = knots[i - 1].Y;
        float b = knots[i].Y;
        return a + (t * (from + (t * ((3 * (b - a)) - (2 * from) - to + (t * ((2 * (a - b)) + from + to))))));
    }

    private float Slope(int i)
    {
        float before = i > 0 ? Rise(i) : Rise(1);
        float after = i + 1 < knots.Length ? Rise(i + 1) : before;
        return before * after <= 0 ? 0 : 2 * before * after / (before + after);
    }

    private float Rise(int i) => (knots[i].Y - knots[i - 1].Y) / MathF.Max(0.001f, knots[i].X - knots[i - 1].X);
}
