/*
 * Turns a list of linked points, or the roads of a land, into a net and finds the shortest ways
 * through it. FromRoads makes the points and hands them to the constructor, which checks the links
 * and makes each one run both ways. A caller maps its start and goal to points with Nearest, then
 * passes both to TryFind. The fields are filled in the constructor and only read afterwards, while
 * each search keeps its own working arrays.
 */
using System.Numerics;
using Tovan.Engine.Terrain;

namespace Tovan.Engine.Navigation;

/// <summary>The points of a map and the ways between them. It never changes, so that several searches may run on it at once.</summary>
public sealed class PathNet
{
    private readonly Vector3[] _places;
    private readonly int[][] _neighbours;

    public PathNet(IReadOnlyList<PathPoint> points)
    {
        _places = [.. points.Select(static p => p.At)];
        // Sets, since a link that both of its ends list would otherwise be stored twice.
        HashSet<int>[] neighbours = [.. points.Select(static _ => new HashSet<int>())];
        for (int i = 0; i < points.Count; i++)
        {
            foreach (int to in points[i].To)
            {
                // The cast turns a negative index into a huge number, so one comparison rejects
                // both ends of the range.
                if ((uint)to >= (uint)points.Count)
                {
                    throw new FormatException($"point {i} leads to {to}, but there are only {points.Count}");
                }

                neighbours[i].Add(to);
                neighbours[to].Add(i);
            }
        }

        _neighbours = [.. neighbours.Select(static n => n.ToArray())];
    }

    public int Count => _places.Length;

    public Vector3 this[int point] => _places[point];

    /// <summary>The points to which a way leads from this one.</summary>
    public IReadOnlyList<int> NextTo(int point) => _neighbours[point];

    /// <summary>The roads of a land, a point every so many metres, joined where they meet.</summary>
    public static PathNet FromRoads(Land land, float spacing = 40)
    {
        List<PathPoint> points = [];
        Dictionary<Vector2, Vector2> meetings = land.Roads.FindMeetings();
        foreach (Vector2[] line in land.Roads.Lines)
        {
            int last = -1;
            // Starting at the full spacing lets the first place of a line through the check below.
            float since = spacing;
            for (int i = 0; i < line.Length; i++)
            {
                since += i > 0 ? Vector2.Distance(line[i - 1], line[i]) : 0;
                bool isMeeting = meetings.TryGetValue(line[i], out Vector2 place);
                // The spacing is a least distance: with 40 and places 15 metres apart, the sum
                // goes 15, 30, 45 and the third passes. Meetings and the end of a line pass at
                // once.
                if (since < spacing && i < line.Length - 1 && !isMeeting)
                {
                    continue;
                }

                since = 0;
                place = isMeeting ? place : line[i];
                // Using a point nearer than half the spacing again is what joins lines into one
                // net; at 40 that is under 20 metres.
                int point = points.FindIndex(p => Vector2.Distance(new Vector2(p.At.X, p.At.Z), place) < spacing / 2);
                if (point < 0)
                {
                    point = points.Count;
                    points.Add(new PathPoint { At = new Vector3(place.X, land.HeightAt(place.X, place.Y), place.Y) });
                }

                // Two places in a row may share a point, which must not lead to itself. One
                // direction is enough, as the constructor adds the other.
                if (last >= 0 && last != point)
                {
                    points[point].To = [.. points[point].To, last];
                }

                last = point;
            }
        }

        return new PathNet(points);
    }

    /// <summary>The nearest point seen from above; -1 in an empty net.</summary>
    public int Nearest(Vector3 place)
    {
        int best = -1;
        float least = float.MaxValue;
        for (int i = 0; i < _places.Length; i++)
        {
            float x = _places[i].X - place.X;
            float z = _places[i].Z - place.Z;
            float distance = (x * x) + (z * z);
            if (distance < least)
            {
                least = distance;
                best = i;
            }
        }

        return best;
    }

    /// <summary>The shortest way between two points, both included; false when none leads there.</summary>
    public bool TryFind(int from, int to, List<int> way)
    {
        way.Clear();
        if (from < 0 || to < 0)
        {
            return false;
        }

        float[] driven = new float[_places.Length];
        int[] cameFrom = new int[_places.Length];
        Array.Fill(driven, float.MaxValue);
        Array.Fill(cameFrom, -1);
        PriorityQueue<int, float> open = new();
        driven[from] = 0;
        open.Enqueue(from, 0);
        while (open.TryDequeue(out int at, out float promised))
        {
            // The queue is ordered by metres driven plus the straight line to the goal. That line
            // is never longer than the way left, so the goal's first turn gives the shortest way.
            if (at == to)
            {
                // The start keeps -1 in cameFrom, which ends the walk back.
                for (int i = to; i >= 0; i = cameFrom[i])
                {
                    way.Add(i);
                }

                way.Reverse();
                return true;
            }

            // A point queued at 120 and later at 90 comes out twice; the 120 exceeds 90.01 and is
            // dropped. The small margin allows for rounding.
            if (promised > driven[at] + Vector3.Distance(_places[at], _places[to]) + 0.01f)
            {
                // A shorter way to this point was found after this one was put in the queue.
                continue;
            }

            foreach (int next in _neighbours[at])
            {
                float length = driven[at] + Vector3.Distance(_places[at], _places[next]);
                if (length < driven[next])
                {
                    driven[next] = length;
                    cameFrom[next] = at;
                    open.Enqueue(next, length + Vector3.Distance(_places[next], _places[to]));
                }
            }
        }

        return false;
    }
}
