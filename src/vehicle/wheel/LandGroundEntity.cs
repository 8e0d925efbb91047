using System.Numerics;
using Tovan.Engine.Terrain;

namespace Tovan.Vantorra.Car;

/// <summary>The open land: its roads, its tracks, and what lies between them.</summary>
public sealed class LandGroundEntity : IGroundEntity
{
    /// <summary>Where dunes reach less than this share of their height the sand is packed.</summary>
    private const float LeastDunes = 0.35f;

    public Land Land = null!;

    public override GroundConfig GetGroundConfig(Vector3 position) => GroundDetection.GetGroundConfig(TypeAt(Land, position.X, position.Z));

    public static GroundType TypeAt(Land land, float x, float z)
    {
        RoadPoint road = land.Roads.Nearest(x, z);
        if (road.Distance < MathF.Abs(road.HalfWidth))
        {
            return road.IsTrack ? GroundType.Gravel : GroundType.Asphalt;
        }

        return land.Relief is { } relief && relief.At(x, z).Dunes < LeastDunes ? GroundType.Desert : GroundType.Sand;
    }
}
