using System.Numerics;
using Tovan.Engine;

namespace Tovan.Vantorra.Navigation;

/// <summary>The ways of the present map, for computer drivers and for the line to the player's goal.</summary>
public interface INavigationManager
{
    /// <summary>Brings the map's template with its net of ways into the scene. Measures are those of the map, for whoever works the net out himself.</summary>
    GameTask BuildPathfindingGraph(string minimapPrefabPath, float width, float height, Vector3 center, float clusterSize);
}
