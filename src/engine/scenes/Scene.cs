namespace Tovan.Engine;

/// <summary>A loaded world of root objects.</summary>
public sealed class Scene
{
    private readonly List<SceneObject> _roots = [];

    internal Scene(string location)
    {
        Path = location;
        string file = location[(location.LastIndexOf('/') + 1)..];
        Name = file.IndexOf('.') is var dot and > 0 ? file[..dot] : file;
    }

    /// <summary>The last part of the location, without extension.</summary>
    public string Name { get; }

    public string Path { get; }

    public bool IsLoaded { get; internal set; }

    public IReadOnlyList<SceneObject> Roots => _roots;

    /// <summary>False for the parking place of objects that stay out of the world.</summary>
    internal bool IsShown { get; init; } = true;

    internal void AddRoot(SceneObject root) => _roots.Add(root);

    internal void RemoveRoot(SceneObject root) => _roots.Remove(root);

    internal int IndexOfRoot(SceneObject root) => _roots.IndexOf(root);

    internal void MoveRoot(SceneObject root, int index)
    {
        if (_roots.Remove(root))
        {
            _roots.Insert(Math.Clamp(index, 0, _roots.Count), root);
        }
    }
}
