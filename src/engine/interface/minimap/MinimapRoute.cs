using System.Numerics;
using System.Runtime.InteropServices;
using Tovan.Engine.Maths;
using Tovan.Engine.Navigation;
using Tovan.Engine.Physics;

namespace Tovan.Engine.Minimap;

/// <summary>The way from a car to its goal: along the map's net of ways where there is one, else straight. Drawn on both maps.</summary>
public sealed class MinimapRoute : Component
{
    /// <summary>The guide line in the world needs four points at least.</summary>
    private const int FewestPoints = 5;

    private const float LongestStraight = 100;
    private const float ReachedWithin = 20;
    private const float LostBeyond = 120;
    private const float GoalMovedBy = 10;
    private const float CheckSeconds = 0.1f;
    private const float HighAbove = 1000;

    private static readonly float[] s_looksAhead = [0, 50, 100];

    private readonly List<Vector3> _positions = [];
    private readonly List<int> _ids = [];
    private readonly List<int> _way = [];
    private readonly List<int> _found = [];
    private readonly MinimapLine?[] _lines = new MinimapLine?[2];
    private PathSeeker? _seeker;
    private Vector3 _goal;
    private float _sinceCheck;

    // Points off the net get numbers that never return: a number stands for one place for good.
    private int _freeId = 1_000_000;

    /// <summary>Where the way begins; usually the own car.</summary>
    [Transient]
    public Transform? StartingPoint { get; set; }

    /// <summary>Where it leads; none clears the map of it.</summary>
    [Transient]
    public Transform? Destination { get; set; }

    /// <summary>Metres on the map.</summary>
    public float LineWidth { get; set; } = 10;

    public Colour Colour { get; set; } = Colour.Parse("#FFB02E");

    /// <summary>From the place where the way was found to the goal.</summary>
    public IReadOnlyList<Vector3> Positions => _positions;

    /// <summary>Number k - 1 names position k; the first position has none.</summary>
    public IReadOnlyList<int> Ids => _ids;

    /// <summary>The position that the car heads for.</summary>
    public int CurrentIndex { get; private set; }

    /// <summary>The way was drawn anew: true when it is another way, false when the car got on along it.</summary>
    public event Action<bool>? Redrawn;

    /// <summary>Finds and shows the way now, without waiting for the next look.</summary>
    public void Recompute()
    {
        _sinceCheck = 0;
        if (!StartingPoint || !Destination)
        {
            Clear();
            return;
        }

        _goal = Destination.Position;
        _positions.Clear();
        _ids.Clear();
        _positions.Add(StartingPoint.Position);
        PathNet? net = PathFinder.Current is { } finder ? finder.Net : null;
        if (net is not null && FindWay(net))
        {
            AddWay(net);
        }

        AddStraight(_goal);
        CurrentIndex = 1;
        Draw();
        Guard.Tell(Redrawn, static listener => listener(true));
        LeadOut();
    }

    protected override void OnLateFrame()
    {
        _sinceCheck += Clock.DeltaTime;
        if (_sinceCheck < CheckSeconds)
        {
            return;
        }

        _sinceCheck = 0;
        if (!StartingPoint || !Destination)
        {
            Clear();
        }
        else if (_positions.Count == 0 || Vector3.Distance(_goal, Destination.Position) > GoalMovedBy || !GetOn(StartingPoint.Position))
        {
            Recompute();
        }
        else
        {
            Draw();
        }
    }

    protected override void OnDisabled()
    {
        _seeker?.Cancel();
        Clear();
    }

    /// <summary>Where houses or rocks stand between the car and the first point, the way goes round them as soon as it is found.</summary>
    private void LeadOut()
    {
        _seeker?.Cancel();
        if (PathFinder.Current is not { } ground || ground.HasRoom(_positions[0], _positions[1]))
        {
            return;
        }

        _seeker ??= SceneObject.AddComponent<PathSeeker>();
        _seeker.Search(_positions[0], _positions[1], found =>
        {
            if (found.HasError || CurrentIndex != 1)
            {
                return;
            }

            for (int i = 1; i < found.Points.Count - 1; i++)
            {
                _positions.Insert(i, found.Points[i]);
                _ids.Insert(i - 1, _freeId++);
            }

            Draw();
            Guard.Tell(Redrawn, static listener => listener(true));
        });
    }

    /// <summary>Where two roads meet or run side by side, the nearest point may lie on the wrong one: of the ways between points here and a little farther on the shortest counts.</summary>
    private bool FindWay(PathNet net)
    {
        Vector3 from = _positions[0];
        Vector3 ahead = Vectors.Flat(_goal - from);
        ahead = ahead == Vector3.Zero ? ahead : Vector3.Normalize(ahead);
        float shortest = float.MaxValue;
        _way.Clear();
        foreach (float before in s_looksAhead)
        {
            int goal = net.Nearest(_goal - (ahead * before));
            foreach (float metres in s_looksAhead)
            {
                if (net.TryFind(net.Nearest(from + (ahead * metres)), goal, _found) && LengthOf(_found, net) is var length && length < shortest)
                {
                    shortest = length;
                    _way.Clear();
                    _way.AddRange(_found);
                }
            }
        }

        return _way.Count > 0;
    }

    /// <summary>From the car to the goal. Beside the roads it counts double: nobody is to be led across country where a road bends.</summary>
    private float LengthOf(List<int> way, PathNet net)
    {
        float length = 2 * (Vector3.Distance(_positions[0], net[way[0]]) + Vector3.Distance(net[way[^1]], _goal));
        for (int i = 1; i < way.Count; i++)
        {
            length += Vector3.Distance(net[way[i - 1]], net[way[i]]);
        }

        return length;
    }

    /// <summary>The points of the net between here and the goal, without a way back to the first or beyond the goal to the last.</summary>
    private void AddWay(PathNet net)
    {
        for (int i = 0; i < _way.Count; i++)
        {
            Vector3 place = net[_way[i]];
            bool leadsBack = i == 0 && _way.Count > 1 && Vector3.Distance(_positions[0], net[_way[1]]) < Vector3.Distance(place, net[_way[1]]);
            bool leadsBeyond = i > 0 && i == _way.Count - 1 && Vector3.Distance(_goal, net[_way[i - 1]]) < Vector3.Distance(place, net[_way[i - 1]]);
            if (!leadsBack && !leadsBeyond && _way.Count > 1)
            {
                _positions.Add(place);
                _ids.Add(_way[i]);
            }
        }
    }

    private void AddStraight(Vector3 goal)
    {
        Vector3 from = _positions[^1];
        int pieces = Math.Max((int)MathF.Ceiling(Vector3.Distance(from, goal) / LongestStraight), FewestPoints - _positions.Count);
        pieces = Math.Max(1, pieces);
        for (int i = 1; i <= pieces; i++)
        {
            Vector3 place = Vector3.Lerp(from, goal, (float)i / pieces);
            _positions.Add(i < pieces ? OnGround(place) : place);
            _ids.Add(_freeId++);
        }
    }

    private static Vector3 OnGround(Vector3 place) =>
        PhysicsWorld.Raycast(place with { Y = HighAbove }, -Vector3.UnitY, out RayHit hit, 2 * HighAbove, 1 << Layers.Ground) ? hit.Point : place;

    /// <summary>Moves the current point on past those that were reached. False when the car has left the way.</summary>
    private bool GetOn(Vector3 car)
    {
        Vector2 place = Vectors.OnMap(car);
        int before = CurrentIndex;
        while (CurrentIndex < _positions.Count - 1)
        {
            Vector2 next = Vectors.OnMap(_positions[CurrentIndex]);
            Vector2 after = Vectors.OnMap(_positions[CurrentIndex + 1]);
            bool isPast = Vector2.Dot(place - next, after - next) > 0 && Vector2.Distance(place, after) < Vector2.Distance(next, after);
            if (!isPast && Vector2.Distance(place, next) > ReachedWithin)
            {
                break;
            }

            CurrentIndex++;
        }

        if (CurrentIndex != before)
        {
            Guard.Tell(Redrawn, static listener => listener(false));
        }

        return Gap(place, Vectors.OnMap(_positions[CurrentIndex - 1]), Vectors.OnMap(_positions[CurrentIndex])) < LostBeyond;
    }

    private static float Gap(Vector2 place, Vector2 from, Vector2 to)
    {
        Vector2 way = to - from;
        float length = way.LengthSquared();
        float part = length > 0 ? MathEx.Clamp01(Vector2.Dot(place - from, way) / length) : 0;
        return Vector2.Distance(place, from + (way * part));
    }

    private void Draw()
    {
        // What lies behind the car is not drawn: the way starts at the car itself.
        Span<Vector3> all = CollectionsMarshal.AsSpan(_positions);
        Span<Vector3> ahead = all[(CurrentIndex - 1)..];
        Vector3 behind = ahead[0];
        ahead[0] = StartingPoint!.Position;
        for (int i = 0; i < _lines.Length; i++)
        {
            MinimapLine line = UseLine(i);
            line.Width = LineWidth;
            line.Colour = Colour;
            line.SetPositions(ahead);
        }

        ahead[0] = behind;
    }

    private MinimapLine UseLine(int number)
    {
        if (_lines[number] is not { IsDestroyed: false } line)
        {
            line = SceneObject.AddChild("Line").AddComponent<MinimapLine>();
            line.Map = (MapKind)number;
            line.Order = -1;
            _lines[number] = line;
        }

        return line;
    }

    private void Clear()
    {
        if (_positions.Count == 0)
        {
            return;
        }

        _positions.Clear();
        _ids.Clear();
        CurrentIndex = 0;
        foreach (MinimapLine? line in _lines)
        {
            if (line is { IsDestroyed: false })
            {
                line.Clear();
            }
        }
    }
}
