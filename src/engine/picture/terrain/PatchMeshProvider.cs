using System.Numerics;
using Tovan.Engine.Picture;

namespace Tovan.Terrain;

/// <summary>The grids that patches are made of, one for each resolution. The shader lays them on the land.</summary>
public static class PatchMeshProvider
{
    private static readonly Dictionary<int, Mesh> Meshes = [];

    /// <param name="resolution">Cells along a side.</param>
    public static Mesh GetMesh(int resolution)
    {
        if (!Meshes.TryGetValue(resolution, out Mesh? mesh))
        {
            Meshes[resolution] = mesh = Make(resolution);
        }

        return mesh;
    }

    /// <summary>One ring more than there are cells: it hangs down and so hides gaps between sizes.</summary>
    private static Mesh Make(int resolution)
    {
        int side = resolution + 3;
        Vertex[] corners = new Vertex[side * side];
        List<uint> indices = [];
        for (int row = 0; row < side; row++)
        {
            for (int column = 0; column < side; column++)
            {
                uint at = (uint)((row * side) + column);
                corners[at] = new Vertex { Position = new Vector3(column - 1, 0, row - 1) };
                if (row + 1 < side && column + 1 < side)
                {
                    (uint far, uint across) = (at + (uint)side, at + (uint)side + 1);
                    indices.AddRange([at, far, at + 1, at + 1, far, across]);
                }
            }
        }

        return new Mesh(corners, [.. indices]) { Name = $"Patch {resolution}" };
    }
}
