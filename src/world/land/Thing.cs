using System.Numerics;

namespace Tovan.Vantorra.World;

/// <summary>Something that stands in the world.</summary>
/// <param name="Mesh">Its location below meshes/.</param>
/// <param name="Place">Metres; the height is the ground's, less how deep it is sunk.</param>
/// <param name="Turn">Degrees about x, y and z.</param>
/// <param name="Reach">Metres across that it needs for itself.</param>
public sealed record Thing(string Mesh, Vector3 Place, Vector3 Turn, Vector3 Scale, float Reach)
{
    /// <summary>Cars break it and drive on: fences, signs, stalls.</summary>
    public bool IsBreakable { get; init; }

    /// <summary>Metres from which on a thing must be seen from everywhere.</summary>
    private const float LandmarkHeight = 20;

    public bool IsLandmark => Scale.Y > LandmarkHeight;

    public string Material => Mesh.StartsWith("nature/", StringComparison.Ordinal) ? Mesh.Contains("Palm") ? "materials/Cactus" : Scale.Y > 20 ? "materials/Butte" : "materials/Rock" : "materials/Painted";
}
