using System.Numerics;

namespace Tovan.Vantorra.World;

/// <content>No gap of a town is as wide as a car: whoever got into one would hang between two walls. What is too narrow to turn in is shut at both its mouths.</content>
internal sealed partial class Towns
{
    /// <summary>Metres that people pass, and no car.</summary>
    private const float Door = 1.2f;

    /// <summary>Between all houses, yards, containers and towers of the town that is being filled.</summary>
    private void ShutGaps()
    {
        // It grows: pieces of wall may leave new gaps beside them.
        List<Plot> solid = [.. _plots.Where(static plot => plot.IsSolid).SelectMany(static plot => plot.Boxes)];
        int pieces = solid.Count;
        for (int i = 0; i < solid.Count; i++)
        {
            for (int j = 0; j < i; j++)
            {
                if (IsNear(solid[i], solid[j]))
                {
                    ShutGap(solid[i], solid[j], solid, pieces);
                }
            }
        }
    }

    /// <summary>True where a car could get in between this and a wall, and not turn.</summary>
    private bool LeavesGap(Plot plot) => _plots.Exists(other => other.IsSolid && IsNear(plot, other) && WaysAcross(plot, other).Any(static way => Vector2.Distance(way.From, way.To) > Door));

    private static bool IsNear(in Plot one, in Plot other)
    {
        float reach = one.Half.Length() + other.Half.Length() + Lane;
        return Vector2.DistanceSquared(one.Middle, other.Middle) < reach * reach;
    }

    /// <param name="pieces">From which on <paramref name="solid"/> has what shuts other gaps.</param>
    private void ShutGap(Plot one, Plot other, List<Plot> solid, int pieces)
    {
        // A shorter one is a single narrow place.
        const float shortest = 3;
        const float toRoad = Street - 1.2f;
        const float alike = 0.3f;
        List<(Vector2 From, Vector2 To)> ways = [.. WaysAcross(one, other)];
        if (ways.Count == 0)
        {
            return;
        }

        float least = ways.Min(static way => Vector2.Distance(way.From, way.To));
        (Vector2 From, Vector2 To)[] narrow = [.. ways.Where(way => Vector2.Distance(way.From, way.To) < least + alike)];
        Vector2 across = Vector2.Normalize(narrow[0].To - narrow[0].From);
        float Along((Vector2 From, Vector2 To) way) => ((way.From.X * across.Y) - (way.From.Y * across.X) + (way.To.X * across.Y) - (way.To.Y * across.X)) / 2;
        (Vector2 From, Vector2 To) first = ways.MinBy(Along);
        (Vector2 From, Vector2 To) last = ways.MaxBy(Along);
        bool isShort = Along(last) - Along(first) < shortest;
        foreach ((Vector2 from, Vector2 to) in isShort ? (ReadOnlySpan<(Vector2, Vector2)>)[narrow.OrderBy(Along).ElementAt(narrow.Length / 2)] : [first, last])
        {
            Plot wall = Plot.Between(from, to, 0.3f);
            if (Vector2.Distance(from, to) > Door && site.Land.Roads.Nearest(wall.Middle.X, wall.Middle.Y).Distance > toRoad && !IsShut(wall, one, other, solid, pieces))
            {
                PutWall(wall, _ownChance.Next(3));
                solid.Add(wall);
            }
        }
    }

    /// <summary>From the sides of one to the nearest place of the other, wherever a car would have a wall at its left and at its right.</summary>
    private static IEnumerable<(Vector2 From, Vector2 To)> WaysAcross(Plot one, Plot other)
    {
        const float every = 0.4f;
        const float facing = 0.7f;
        for (int side = 0; side < 4; side++)
        {
            Vector2 outward = side switch { 0 => one.Right, 1 => one.Front, 2 => -one.Right, _ => -one.Front };
            (float away, float half) = side % 2 == 0 ? (one.Half.X, one.Half.Y) : (one.Half.Y, one.Half.X);
            Vector2 along = new(-outward.Y, outward.X);
            int steps = (int)(2 * half / every) + 1;
            for (int i = 0; i <= steps; i++)
            {
                Vector2 from = one.Middle + (outward * away) + (along * (half * ((2f * i / steps) - 1)));
                Vector2 to = other.Nearest(from);
                float metres = Vector2.Distance(from, to);
                if (metres is > 0.01f and < Lane && Vector2.Dot(to - from, outward) > facing * metres)
                {
                    yield return (from, to);
                }
            }
        }
    }

    /// <summary>True where something else stands in the gap already.</summary>
    private static bool IsShut(Plot wall, Plot one, Plot other, List<Plot> solid, int pieces)
    {
        // Two walls so close behind each other would look odd.
        const float next = 1.6f;
        const float parallel = 0.8f;
        if (solid.FindIndex(pieces, piece => piece.DistanceTo(wall.Middle) < next && MathF.Abs(Vector2.Dot(piece.Right, wall.Right)) > parallel) >= 0)
        {
            return true;
        }

        const float thick = 0.3f;
        for (float part = -0.5f; part < 0.6f; part += 0.25f)
        {
            Vector2 at = wall.At(new(wall.Half.X * part, 0));
            if (solid.Exists(plot => plot != one && plot != other && plot.DistanceTo(at) < thick))
            {
                return true;
            }
        }

        return false;
    }
}
