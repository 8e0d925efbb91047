using Tovan.Engine.Terrain;

namespace Tovan.Engine.Navigation;

/// <summary>The net of ways of a map, in the map's template. Without points every search fails, and cars drive straight.</summary>
public sealed class PathFinder : Component
{
    private PathNet? _net;

    /// <summary>The one of the current map.</summary>
    public static PathFinder? Current { get; private set; }

    public List<PathPoint> Points { get; set; } = [];

    /// <summary>Takes the ways from the roads of this land when there are no points.</summary>
    public Land? Land { get; set; }

    public PathNet Net => _net ??= Points.Count == 0 && Land ? PathNet.FromRoads(Land) : new PathNet(Points);

    protected override void OnEnabled() => Current = this;

    protected override void OnDisabled() => Current = Current == this ? null : Current;
}
