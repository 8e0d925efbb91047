using System.Numerics;
using Tovan.Engine;

namespace Tovan.Terrain;

/// <summary>The grids that patches are made of: one for each resolution and each way to meet coarser neighbours.</summary>
public sealed class PatchMeshProviderNew : Component
{
    private readonly Dictionary<int, Vector2[]> Meshes = [];

    public static PatchMeshProviderNew? Instance { get; private set; }

    public static int GetPatchHash(int resolution, Transition transition) => resolution | ((int)transition.X << 28) | ((int)transition.Y << 24);

    /// <summary>Rows of corners, each 0 to 1; along a coarser neighbour several fall into one, so that no gap is left.</summary>
    public Vector2[]? GetMesh(int resolution, Transition transition)
    {
        if (resolution < 4)
        {
            Kernel.Log.Error("Not found {0}, {1}, {2}", resolution, transition.X, transition.Y);
            return null;
        }

        int hash = GetPatchHash(resolution, transition);
        if (!Meshes.TryGetValue(hash, out Vector2[]? corners))
        {
            Meshes[hash] = corners = Make(resolution, transition);
        }

        return corners;
    }

    protected override void OnCreated() => Instance = this;

    protected override void OnDestroyed() => Instance = Instance == this ? null : Instance;

    private static Vector2[] Make(int resolution, Transition transition)
    {
        int side = resolution + 1;
        Vector2[] corners = new Vector2[side * side];
        for (int row = 0; row < side; row++)
        {
            for (int column = 0; column < side; column++)
            {
                int x = Snap(column, row, resolution, transition.Y);
                int y = Snap(row, column, resolution, transition.X);
                corners[(row * side) + column] = new Vector2(x, y) / resolution;
            }
        }

        return corners;
    }

    /// <summary>Moves a corner along its edge to one that the neighbour has as well.</summary>
    private static int Snap(int along, int across, int resolution, TransitionDirection direction)
    {
        int edge = direction is TransitionDirection.Positive or TransitionDirection.Positive2 ? resolution : 0;
        int step = direction is TransitionDirection.Positive2 or TransitionDirection.Negative2 ? 4 : 2;
        return direction == TransitionDirection.None || across != edge ? along : along / step * step;
    }
}
