using System.Numerics;
using Tovan.Engine.Maths;
using Tovan.Engine.Terrain;

namespace Tovan.Engine.Navigation;

/// <summary>The net of ways of a map, in the map's template. Without points every search fails, and cars drive straight.</summary>
public sealed class PathFinder : Component
{
    private PathNet? _net;

    /// <summary>The one of the current map.</summary>
    public static PathFinder? Current { get; private set; }

    public List<PathPoint> Points { get; set; } = [];

    /// <summary>Lets drivers also cross its open ground. Without points the net is taken from its roads.</summary>
    public Land? Land
    {
        get;
        set
        {
            field = value;
            Ways = value ? new Lazy<GroundWays>(() => new GroundWays(value!)) : null;
        }
    }

    public PathNet Net => _net ??= Points.Count == 0 && Land ? PathNet.FromRoads(Land) : new PathNet(Points);

    /// <summary>Made by the first who asks, on his thread.</summary>
    internal Lazy<GroundWays>? Ways { get; private set; }

    /// <summary>Sorts all that searches need, so that the first one is as quick as the others.</summary>
    public void GetReady()
    {
        _ = Net;
        if (Ways is { } ways)
        {
            GameTask.InBackground(() => ways.Value).Forget();
        }
    }

    /// <summary>True where a car can drive straight from place to place. False while the ways aren't sorted yet.</summary>
    public bool IsClear(Vector3 from, Vector3 to) =>
        Ways is { IsValueCreated: true } ways && ways.Value.IsClear(Vectors.OnMap(from), Vectors.OnMap(to));

    /// <summary>True where a car fits through between all that stands there, however steep the ground is.</summary>
    /// <param name="halfWidth">Metres to each side that stay free.</param>
    public bool HasRoom(Vector3 from, Vector3 to, float halfWidth = GroundWays.Narrow) => !Land || Land!.Obstacles.IsClear(Vectors.OnMap(from), Vectors.OnMap(to), halfWidth);

    /// <summary>True where a car has room to arrive and to turn. Also true while nothing is known of the ground.</summary>
    public bool IsOpen(Vector3 place)
    {
        const float Room = 7;
        return Ways is not { IsValueCreated: true }
            || (IsClear(place - (Vector3.UnitX * Room), place + (Vector3.UnitX * Room)) && IsClear(place - (Vector3.UnitZ * Room), place + (Vector3.UnitZ * Room)));
    }

    protected override void OnEnabled() => Current = this;

    protected override void OnDisabled() => Current = Current == this ? null : Current;
}
