using System.Numerics;
using Tovan.Engine.Maths;

namespace Tovan.Vantorra.Config;

/// <summary>A gorge whose walls no car climbs: the way from its bed to the land above, or to the other side, is long.</summary>
/// <param name="Half">Metres from its middle to the top of its walls.</param>
/// <param name="Line">Along its middle, halfway up its walls: x, y and z.</param>
/// <param name="Bridges">Where one can cross it: x and z.</param>
public sealed record Gorge(float Half, float[][] Line, float[][] Bridges)
{
    /// <summary>True where the way from one place to the other is longer than any duel.</summary>
    public static bool Parts(Gorge[] gorges, Vector3 one, Vector3 other)
    {
        // SPEED: asked for each rival ahead, so nothing here makes a closure.
        foreach (Gorge gorge in gorges)
        {
            bool isInside = gorge.Holds(one);
            if (isInside != gorge.Holds(other) || (!isInside && gorge.IsBetween(Vectors.OnMap(one), Vectors.OnMap(other))))
            {
                return true;
            }
        }

        return false;
    }

    /// <summary>Not those on a bridge over it.</summary>
    private bool Holds(Vector3 place)
    {
        foreach (float[] point in Line)
        {
            if (place.Y < point[1] && Vector2.Distance(Vectors.OnMap(place), new Vector2(point[0], point[2])) < Half)
            {
                return true;
            }
        }

        return false;
    }

    private bool IsBetween(Vector2 one, Vector2 other)
    {
        for (int i = 1; i < Line.Length; i++)
        {
            Vector2 from = new(Line[i - 1][0], Line[i - 1][2]);
            Vector2 to = new(Line[i][0], Line[i][2]);
            if (Side(from, to, one) != Side(from, to, other) && Side(one, other, from) != Side(one, other, to) && !HasBridgeNear((from + to) / 2))
            {
                return true;
            }
        }

        return false;
    }

    private bool HasBridgeNear(Vector2 place)
    {
        foreach (float[] bridge in Bridges)
        {
            if (Vector2.Distance(place, new Vector2(bridge[0], bridge[1])) < Half)
            {
                return true;
            }
        }

        return false;
    }

    private static bool Side(Vector2 from, Vector2 to, Vector2 place) => ((to.X - from.X) * (place.Y - from.Y)) > ((to.Y - from.Y) * (place.X - from.X));
}
