using System.Numerics;
using Tovan.Engine.Maths;
using Tovan.Engine.Terrain;

namespace Tovan.Engine.Navigation;

/// <summary>Finds the quickest ways over a land as a driver would: along its roads, and across open ground where no slope is too steep and nothing stands.</summary>
/// <remarks>What is asked once is kept, a grid of the whole land at most. Several searches may run at the same time: two that ask the same write the same answer.</remarks>
public sealed partial class GroundWays
{
    /// <summary>Metres between two places on open ground, and between two on a road.</summary>
    private const float Cell = 20;
    private const int RoadStep = 3;

    /// <summary>Metres from the origin to the edges of the grid.</summary>
    private const float HalfSide = 5120;
    private const int Side = (int)(2 * HalfSide / Cell);

    // m/s that drivers make good.
    private const float OnRoad = 36;
    private const float OnTrack = 28;
    private const float InTheOpen = 25;

    /// <summary>Rise for each metre: up, where sand holds cars back, down, and across the way.</summary>
    private const float SteepestUp = 0.3f;
    private const float Steepest = 0.42f;
    private const float SteepestAcross = 0.45f;

    // Metres by which a smooth line may leave the places found.
    private const float OnRoads = 2.2f;
    private const float InTheOpenRoom = 4;
    private const float AtCorners = 7;
    private const float NarrowRoom = 1;

    // Metres to each side that stay free: on open ground, and where there is no more room.
    private const float Wide = 3;
    internal const float Narrow = 1.5f;

    /// <summary>Places that one search looks at before it gives up.</summary>
    private const int Patience = 6000;

    private static readonly (int X, int Z)[] s_around = [(1, 1), (1, 0), (1, -1), (0, -1), (-1, -1), (-1, 0), (-1, 1), (0, 1)];

    private readonly Land _land;

    /// <summary>0 for a step that nobody has asked for yet.</summary>
    private readonly byte[] _steps = new byte[Side * Side * s_around.Length];

    private readonly List<Vector3> _roadPoints = [];
    private readonly List<List<(int Node, float Seconds)>> _roadLinks = [];
    private readonly HashSet<int> _bridges = [];
    private readonly Dictionary<int, List<int>> _roadsInCell = [];

    public GroundWays(Land land)
    {
        _land = land;
        foreach (RoadLine line in land.Roads.Roads)
        {
            Add(line);
        }

        JoinRoads();
    }

    /// <summary>From one place to another, or as near to it as a car gets. None for whoever doesn't get anywhere.</summary>
    public List<Vector3>? Find(Vector3 from, Vector3 to)
    {
        (int start, List<Vector2> leave, bool isWalledIn) = FindNode(from, to);
        (int goal, List<Vector2> arrive, _) = FindNode(to, from);
        List<int> nodes = [];
        if (!TryFind(leave.Count > 0 ? leave[^1] : Vectors.OnMap(from), start, goal, isWalledIn, nodes))
        {
            return null;
        }

        // Whoever drives on from his node's place need not go there first.
        List<Vector3> way = [from];
        List<Ground> grounds = [Ground.Open];
        leave.ForEach(at => Add(OnLand(at), Ground.Narrow));
        foreach (int node in nodes.Skip(leave.Count > 0 ? 0 : 1).SkipLast(arrive.Count > 0 || nodes[^1] != goal ? 0 : 1))
        {
            Add(IsRoad(node) ? At(node) : OnLand(MiddleOf(node)), IsRoad(node) ? Ground.Road : Ground.Open);
        }

        if (nodes[^1] == goal)
        {
            arrive.Reverse();
            arrive.ForEach(at => Add(OnLand(at), Ground.Narrow));
            Add(to, arrive.Count > 0 ? Ground.Narrow : Ground.Open);
        }

        return way.Count > 1 ? Straighten(way, grounds) : null;

        void Add(Vector3 place, Ground ground)
        {
            way.Add(place);
            grounds.Add(ground);
        }
    }

    /// <summary>True while nothing stands in the straight way and no slope is too steep.</summary>
    public bool IsClear(Vector2 from, Vector2 to, float steepest = Steepest, float halfWidth = Wide)
    {
        const float Look = 5;
        if (!_land.Obstacles.IsClear(from, to, halfWidth) || !Detour.IsClear(from, to, halfWidth))
        {
            return false;
        }

        float length = Vector2.Distance(from, to);
        int steps = (int)(length / Look) + 1;
        Vector2 step = (to - from) / steps;
        Vector2 side = Vectors.Normalise(new Vector2(step.Y, -step.X)) * halfWidth;
        float before = _land.HeightAt(from.X, from.Y);
        for (int i = 1; i <= steps; i++)
        {
            Vector2 at = from + (step * i);
            float height = _land.HeightAt(at.X, at.Y);
            const float Bump = 0.15f;
            float each = length / steps;
            if (height - before > (MathF.Min(steepest, SteepestUp) * each) + Bump || before - height > (steepest * each) + Bump
                || MathF.Abs(_land.HeightAt(at.X + side.X, at.Y + side.Y) - _land.HeightAt(at.X - side.X, at.Y - side.Y)) > 2 * halfWidth * SteepestAcross)
            {
                return false;
            }

            before = height;
        }

        return true;
    }

    private Vector3 OnLand(Vector2 at) => Vectors.FromMap(at, _land.SurfaceAt(at.X, at.Y));

    private void Add(RoadLine line)
    {
        int before = -1;
        for (int i = 0; i < line.Points.Length; i = i == line.Points.Length - 1 ? line.Points.Length : Math.Min(i + RoadStep, line.Points.Length - 1))
        {
            int node = _steps.Length + _roadPoints.Count;
            Vector2 at = line.Points[i];
            float height = _land.SurfaceAt(at.X, at.Y);
            foreach ((int first, int last) in line.Bridges)
            {
                if (i >= first - 1 && i <= last + 1)
                {
                    // The deck, not the river.
                    _bridges.Add(node);
                    Vector2 start = line.Points[Math.Max(0, first - 2)];
                    Vector2 end = line.Points[Math.Min(line.Points.Length - 1, last + 2)];
                    height = float.Lerp(_land.SurfaceAt(start.X, start.Y), _land.SurfaceAt(end.X, end.Y), MathEx.InverseLerp(first - 2, last + 2, i));
                }
            }

            _roadPoints.Add(Vectors.FromMap(at, height));
            _roadLinks.Add([]);
            if (before >= 0)
            {
                Join(before, node, line.Road.IsTrack ? OnTrack : OnRoad);
            }

            if (CellOf(at) is >= 0 and int cell)
            {
                (_roadsInCell.TryGetValue(cell, out List<int>? there) ? there : _roadsInCell[cell] = []).Add(node);
            }

            before = node;
        }
    }

    /// <summary>Where points of two roads lie close together one can turn off; under a bridge one cannot.</summary>
    private void JoinRoads()
    {
        const float Meet = 11;
        for (int node = _steps.Length; node < _steps.Length + _roadPoints.Count; node++)
        {
            Vector2 at = Vectors.OnMap(At(node));
            foreach (int other in RoadsNear(at))
            {
                if (other > node + 3 && Vector2.Distance(at, Vectors.OnMap(At(other))) < Meet && !_bridges.Contains(other) && !_bridges.Contains(node))
                {
                    Join(node, other, OnTrack);
                }
            }
        }
    }

    private void Join(int one, int other, float speed)
    {
        float seconds = Vector3.Distance(At(one), At(other)) / speed;
        _roadLinks[one - _steps.Length].Add((other, seconds));
        _roadLinks[other - _steps.Length].Add((one, seconds));
    }

    /// <param name="way">To the goal; where none leads there, to the place nearest to it.</param>
    private bool TryFind(Vector2 from, int start, int goal, bool isWalledIn, List<int> way)
    {
        if (start < 0 || goal < 0)
        {
            return false;
        }

        Vector2 to = Vectors.OnMap(At(goal));
        Dictionary<int, (float Seconds, int From)> best = new() { [start] = (0, -1) };
        PriorityQueue<int, float> open = new();
        HashSet<int> done = [];
        open.Enqueue(start, 0);
        int nearest = start;
        float least = float.MaxValue;
        while (nearest != goal && open.TryDequeue(out int node, out _) && done.Count < Patience)
        {
            float left = Vector2.Distance(Vectors.OnMap(At(node)), to);
            (nearest, least) = node == goal ? (goal, 0) : left < least ? (node, left) : (nearest, least);
            if (nearest != goal && done.Add(node))
            {
                float here = best[node].Seconds;
                foreach ((int next, float seconds) in IsRoad(node) ? FromRoad(node) : FromCell(node, isStart: node == start))
                {
                    // Whoever is walled in may leave in any direction.
                    if (node == start && !isWalledIn && !_bridges.Contains(node) && !(IsRoad(next) && IsOn(node, from)) && !IsClear(from, Vectors.OnMap(At(next)), halfWidth: Narrow))
                    {
                        continue;
                    }

                    if (!done.Contains(next) && (!best.TryGetValue(next, out (float Seconds, int From) old) || here + seconds < old.Seconds))
                    {
                        best[next] = (here + seconds, node);
                        open.Enqueue(next, here + seconds + (Vector2.Distance(Vectors.OnMap(At(next)), to) / (OnRoad + 1)));
                    }
                }
            }
        }

        for (int i = nearest; i >= 0; i = best[i].From)
        {
            way.Add(i);
        }

        way.Reverse();
        return true;
    }

    private IEnumerable<(int Next, float Seconds)> FromRoad(int node)
    {
        const float TurningOff = 0.8f;
        foreach ((int, float) link in _roadLinks[node - _steps.Length])
        {
            yield return link;
        }

        Vector2 at = Vectors.OnMap(At(node));
        if (CellOf(at) is >= 0 and int cell && !_bridges.Contains(node) && IsClear(at, MiddleOf(cell)))
        {
            yield return (cell, TurningOff);
        }
    }

    private IEnumerable<(int Next, float Seconds)> FromCell(int cell, bool isStart)
    {
        Vector2 at = MiddleOf(cell);
        foreach (int road in _roadsInCell.GetValueOrDefault(cell) ?? [])
        {
            Vector2 there = Vectors.OnMap(At(road));
            if (!_bridges.Contains(road) && (isStart || IsClear(at, there)))
            {
                yield return (road, 0.4f + (Vector2.Distance(at, there) / InTheOpen));
            }
        }

        float height = _land.HeightAt(at.X, at.Y);
        for (int i = 0; i < s_around.Length; i++)
        {
            int x = (cell % Side) + s_around[i].X;
            int z = (cell / Side) + s_around[i].Z;
            int next = (z * Side) + x;
            if ((uint)x >= Side || (uint)z >= Side || !(isStart || IsOpen(cell, i, next)))
            {
                continue;
            }

            Vector2 there = MiddleOf(next);
            float length = Vector2.Distance(at, there);
            float climb = (_land.HeightAt(there.X, there.Y) - height) / length;
            yield return (next, length / InTheOpen * (1 + (4 * climb * climb) + MathF.Max(0, climb)));
        }
    }

    private bool IsOpen(int cell, int side, int next)
    {
        ref byte known = ref _steps[(cell * s_around.Length) + side];
        if (known == 0)
        {
            known = (byte)(IsClear(MiddleOf(cell), MiddleOf(next)) ? 1 : 2);
        }

        return known == 1;
    }

    /// <summary>Off the roads it leads from point to point only as far as it must, and has a point every few metres for those who smooth it.</summary>
    private List<Vector3> Straighten(List<Vector3> raw, List<Ground> grounds)
    {
        const int Farthest = 14;
        const int ShortRoad = 4;
        const float Spacing = 12;
        const float Gentle = 0.35f;
        List<Vector3> way = [raw[0]];
        List<float> room = [0];
        int at = 0;
        while (at < raw.Count - 1)
        {
            int next = at + 1;
            bool isNarrow = grounds[at] == Ground.Narrow || grounds[next] == Ground.Narrow;
            if (!AreRoads(at))
            {
                for (int far = Math.Min(raw.Count - 1, at + Farthest); far > next; far--)
                {
                    int onRoad = 0;
                    for (int i = at; i < far; i++)
                    {
                        onRoad += AreRoads(i) ? 1 : 0;
                    }

                    if (onRoad <= ShortRoad && IsClear(Vectors.OnMap(raw[at]), Vectors.OnMap(raw[far]), Gentle, isNarrow ? Narrow : Wide))
                    {
                        next = far;
                        break;
                    }
                }
            }

            int pieces = Math.Max(1, (int)MathF.Round(Vector3.Distance(raw[at], raw[next]) / Spacing));
            bool isOnGround = next > at + 1 || !AreRoads(at);
            for (int i = 1; i <= pieces; i++)
            {
                Vector3 place = Vector3.Lerp(raw[at], raw[next], (float)i / pieces);
                way.Add(isOnGround ? place with { Y = _land.SurfaceAt(place.X, place.Z) } : place);
                room.Add(!isOnGround ? OnRoads : isNarrow ? NarrowRoom : i == pieces ? AtCorners : InTheOpenRoom);
            }

            at = next;
        }

        return Smooth(way, room);

        bool AreRoads(int i) => grounds[i] == Ground.Road && grounds[i + 1] == Ground.Road;
    }

    /// <summary>Makes bends wide and even, each point within its room: in a zigzag nobody would drive fast.</summary>
    private List<Vector3> Smooth(List<Vector3> way, List<float> room)
    {
        const int Passes = 60;
        Vector2[] given = [.. way.Select(Vectors.OnMap)];
        Vector2[] line = [.. given];
        for (int pass = 0; pass < Passes; pass++)
        {
            for (int i = 1; i < line.Length - 1; i++)
            {
                // It is the change of direction that becomes small, not the length.
                Vector2 middle = (line[i - 1] + line[i + 1]) / 2;
                Vector2 wish = i > 1 && i < line.Length - 2 ? (middle * (4f / 3)) - ((line[i - 2] + line[i + 2]) / 6) : middle;
                Vector2 offset = Vector2.Lerp(line[i], Vector2.Lerp(wish, middle, 0.4f), 0.5f) - given[i];
                float length = offset.Length();
                line[i] = given[i] + (length > room[i] ? offset * (room[i] / length) : offset);
            }
        }

        // Nobody is led over an edge or into a rock for the sake of a fine line. The next point may have to stay where it is.
        for (int i = 1; i < line.Length - 1; i++)
        {
            if (IsFree(i, Vectors.OnMap(way[i - 1]), line[i]) && IsFree(i, line[i], line[i + 1]) && IsFree(i, line[i], given[i + 1]))
            {
                way[i] = Vectors.FromMap(line[i], room[i] == OnRoads ? way[i].Y : _land.SurfaceAt(line[i].X, line[i].Y));
            }
        }

        return way;

        bool IsFree(int i, Vector2 from, Vector2 to) =>
            room[i] == OnRoads ? _land.Obstacles.IsClear(from, to, Narrow) : IsClear(from, to, halfWidth: room[i] == NarrowRoom ? Narrow : Wide);
    }

    /// <summary>What a point of a way lies on.</summary>
    private enum Ground
    {
        Road,
        Open,
        Narrow,
    }

    private bool IsRoad(int node) => node >= _steps.Length;

    private Vector3 At(int node) => IsRoad(node) ? _roadPoints[node - _steps.Length] : Vectors.FromMap(MiddleOf(node), 0);

    /// <summary>The road point beside a place, else its cell; -1 outside the land. Whoever stands below a bridge is not on it.</summary>
    private int NodeAt(Vector3 place)
    {
        const float Beside = 15;
        const float SameLevel = 2;
        Vector2 at = Vectors.OnMap(place);
        int best = CellOf(at);
        float least = Beside;
        foreach (int road in RoadsNear(at))
        {
            float distance = _bridges.Contains(road) && MathF.Abs(At(road).Y - place.Y) > SameLevel ? float.MaxValue : Vector3.Distance(At(road), place);
            (best, least) = distance < least ? (road, distance) : (best, least);
        }

        return best;
    }

    private IEnumerable<int> RoadsNear(Vector2 at)
    {
        for (int i = 0; i < 9; i++)
        {
            foreach (int node in _roadsInCell.GetValueOrDefault(CellOf(at + (new Vector2((i % 3) - 1, (i / 3) - 1) * Cell))) ?? [])
            {
                yield return node;
            }
        }
    }

    private static Vector2 MiddleOf(int cell) => new((((cell % Side) + 0.5f) * Cell) - HalfSide, (((cell / Side) + 0.5f) * Cell) - HalfSide);

    private static int CellOf(Vector2 at)
    {
        int x = (int)MathF.Floor((at.X + HalfSide) / Cell);
        int z = (int)MathF.Floor((at.Y + HalfSide) / Cell);
        return (uint)x < Side && (uint)z < Side ? (z * Side) + x : -1;
    }
}
