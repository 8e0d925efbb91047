using Tovan.Engine;

namespace Tovan.Vantorra.GamePlay;

/// <summary>The scene objects under which a match keeps its things. They go with it, and everything in them.</summary>
internal sealed class MatchRoots : IMatchService
{
    private readonly Dictionary<string, SceneObject> _roots = [];

    public Transform this[string name]
    {
        get
        {
            if (!_roots.TryGetValue(name, out SceneObject? root) || !root)
            {
                _roots[name] = root = new SceneObject(name);
            }

            return root.Transform;
        }
    }

    public void OnStartGame(PlayManager match) => match.Roots = this;

    public void OnGameExit(PlayManager match)
    {
        foreach (SceneObject root in _roots.Values)
        {
            EngineObject.Destroy(root);
        }

        match.Roots = null;
    }
}
