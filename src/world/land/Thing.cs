using System.Numerics;

namespace Tovan.Vantorra.World;

/// <summary>Something that stands in the world.</summary>
/// <param name="Mesh">Its location below meshes/.</param>
/// <param name="Place">Metres; the height is the ground's, less how deep it is sunk.</param>
/// <param name="Turn">Degrees about x, y and z.</param>
/// <param name="Reach">Metres across that it needs for itself.</param>
public sealed record Thing(string Mesh, Vector3 Place, Vector3 Turn, Vector3 Scale, float Reach)
{
    /// <summary>Metres from which on a rock is seen from everywhere.</summary>
    private const float LandmarkHeight = 20;

    public ThingKind Kind { get; } = ThingKind.Of(Mesh);

    /// <summary>It stands in the scene as long as the match lasts; zones leave it out.</summary>
    public bool IsLandmark => Scale.Y > LandmarkHeight || Kind.Name is "Mast" or "Tower";
}
