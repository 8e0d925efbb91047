using System.Numerics;
using Tovan.Engine.Maths;

namespace Tovan.Engine.Navigation;

/// <content>From where somebody stands to the net of ways: out of yards and from between rocks.</content>
public sealed partial class GroundWays
{
    /// <summary>Where the net of ways begins for somebody. From between houses and rocks a few places lead there, else none.</summary>
    private (int Node, List<Vector2> Lead, bool IsWalledIn) FindNode(Vector3 place, Vector3 other)
    {
        Vector2 at = Vectors.OnMap(place);
        int node = NodeAt(place);
        if (node < 0 || IsOn(node, at) || (IsRoad(node) ? _roadLinks[node - _steps.Length].Any(link => IsClear(at, Vectors.OnMap(At(link.Node)))) || _bridges.Contains(node) : IsOnNet(node, at)))
        {
            return (node, [], false);
        }

        // Metres from place to place, and places in each direction.
        const float Step = 2.5f;
        const int Reach = 20;
        const float Ahead = 0.4f;
        Vector2 towards = Vectors.OnMap(other);
        Dictionary<(int X, int Z), (float Metres, (int, int) From)> best = new() { [(0, 0)] = (0, (0, 0)) };
        PriorityQueue<(int X, int Z), float> open = new();
        HashSet<(int, int)> done = [];
        open.Enqueue((0, 0), 0);
        while (open.TryDequeue(out (int X, int Z) here, out _))
        {
            if (!done.Add(here))
            {
                continue;
            }

            Vector2 from = PlaceOf(here);
            if (FindOnNet(from) is >= 0 and int found)
            {
                List<Vector2> lead = [];
                for (; here != (0, 0); here = best[here].From)
                {
                    lead.Add(PlaceOf(here));
                }

                lead.Reverse();
                return (found, lead.Count > 0 ? lead : [at], false);
            }

            foreach ((int x, int z) in s_around)
            {
                (int X, int Z) next = (here.X + x, here.Z + z);
                float metres = best[here].Metres + (Step * MathF.Sqrt((x * x) + (z * z)));
                if (Math.Abs(next.X) <= Reach && Math.Abs(next.Z) <= Reach && !done.Contains(next)
                    && (!best.TryGetValue(next, out (float Metres, (int, int) From) old) || metres < old.Metres) && IsClear(from, PlaceOf(next), halfWidth: Narrow))
                {
                    best[next] = (metres, here);
                    open.Enqueue(next, metres + (Ahead * Vector2.Distance(PlaceOf(next), towards)));
                }
            }
        }

        // Best he tries his luck.
        return (node, [], true);

        Vector2 PlaceOf((int X, int Z) step) => at + (new Vector2(step.X, step.Z) * Step);
    }

    /// <summary>On a road nothing stands, though a bridge may cross it.</summary>
    private bool IsOn(int node, Vector2 at)
    {
        const float HalfRoad = 6.5f;
        return IsRoad(node) && Vector2.Distance(Vectors.OnMap(At(node)), at) < HalfRoad;
    }

    /// <summary>The road or the open ground that one reaches straight from here; -1 for none.</summary>
    private int FindOnNet(Vector2 at)
    {
        const float Beside = 15;
        foreach (int road in RoadsNear(at))
        {
            if (Vector2.Distance(Vectors.OnMap(At(road)), at) < Beside && !_bridges.Contains(road) && IsClear(at, Vectors.OnMap(At(road)), halfWidth: Narrow))
            {
                return road;
            }
        }

        return CellOf(at) is >= 0 and int cell && IsClear(at, MiddleOf(cell), halfWidth: Narrow) && IsOnNet(cell, MiddleOf(cell)) ? cell : -1;
    }

    /// <summary>True where ways lead on from a place in a cell.</summary>
    private bool IsOnNet(int cell, Vector2 at) => FromCell(cell, isStart: true).Any(next => IsClear(at, Vectors.OnMap(At(next.Next))));
}
