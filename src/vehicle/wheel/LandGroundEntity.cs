using System.Numerics;
using Tovan.Engine.Terrain;

namespace Tovan.Vantorra.Car;

/// <summary>The open land: its roads, its tracks, and what lies between them.</summary>
public sealed class LandGroundEntity : IGroundEntity
{
    /// <summary>Where dunes reach less than this share of their height the sand is packed.</summary>
    private const float LeastDunes = 0.35f;

    /// <summary>Of 1; other ground has less blue in it.</summary>
    private const float SaltBlue = 0.75f;

    public Land Land = null!;

    public override GroundConfig GetGroundConfig(Vector3 position) => GroundDetection.GetGroundConfig(TypeAt(Land, position.X, position.Z));

    public static GroundType TypeAt(Land land, float x, float z)
    {
        RoadPoint road = land.Roads.Nearest(x, z);
        if (road.Distance < MathF.Abs(road.HalfWidth))
        {
            return road.IsTrack ? GroundType.Gravel : GroundType.Asphalt;
        }

        if (land.Relief is not { } relief || relief.At(x, z) is var node && node.Dunes >= LeastDunes)
        {
            return GroundType.Sand;
        }

        // Salt is the only ground that is nearly white.
        return relief.GroundAt(x, z) is { W: > 0.5f, Z: > SaltBlue } ? GroundType.Sand05_White : node.Steps > 1 ? GroundType.Ground : GroundType.Desert;
    }
}
