using System.Numerics;

namespace Tovan.Engine.Navigation;

/// <summary>Finds ways for one car, one at a time. The search itself runs on another thread.</summary>
public sealed class PathSeeker : Component
{
    private FoundPath? _current;

    /// <summary>True while no search is pending.</summary>
    public bool IsDone => _current is null or { IsDone: true };

    /// <summary>Starts a search; one that still runs is cancelled.</summary>
    /// <param name="onDone">Called on the main thread when it is done, unless it is cancelled.</param>
    public FoundPath Search(Vector3 from, Vector3 to, Action<FoundPath>? onDone = null)
    {
        Cancel();
        FoundPath path = new(from, to);
        _current = path;
        PathNet? net = PathFinder.Current is { } finder && finder.Net.Count > 0 ? finder.Net : null;
        Run(path, net, PathFinder.Current?.Ways, onDone).Forget();
        return path;
    }

    /// <summary>The pending search ends without an answer.</summary>
    public void Cancel()
    {
        if (_current is { IsDone: false })
        {
            _current.IsCancelled = true;
            _current.HasError = true;
            _current.IsDone = true;
        }

        _current = null;
    }

    protected override void OnDestroyed() => Cancel();

    private async GameTask Run(FoundPath path, PathNet? net, Lazy<GroundWays>? ways, Action<FoundPath>? onDone)
    {
        if (net is not null || ways is not null)
        {
            List<Vector3>? points = await GameTask.InBackground(() => ways is not null ? ways.Value.Find(path.From, path.To) : Find(net!, path.From, path.To));
            if (path.IsCancelled)
            {
                return;
            }

            path.Points = points ?? [];
        }

        path.HasError = path.Points.Count == 0;
        if (!path.HasError)
        {
            foreach (IPathModifier modifier in SceneObject.Components.OfType<IPathModifier>().OrderBy(static m => m.Order))
            {
                modifier.Apply(path);
            }
        }

        path.IsDone = true;
        onDone?.Invoke(path);
    }

    private static List<Vector3>? Find(PathNet net, Vector3 from, Vector3 to)
    {
        List<int> way = [];
        if (!net.TryFind(net.Nearest(from), net.Nearest(to), way))
        {
            return null;
        }

        if (way.Count == 1)
        {
            return [from, to];
        }

        // No detour back to the first point, or beyond the goal to the last.
        int first = Vector3.Distance(from, net[way[1]]) < Vector3.Distance(net[way[0]], net[way[1]]) ? 1 : 0;
        int last = way.Count - first > 1 && Vector3.Distance(to, net[way[^2]]) < Vector3.Distance(net[way[^1]], net[way[^2]]) ? way.Count - 1 : way.Count;
        return [from, .. way[first..last].Select(i => net[i]), to];
    }
}
