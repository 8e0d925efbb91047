using System.Numerics;

namespace Tovan.Engine.Terrain;

/// <summary>The sun over a land: how much of it reaches what stands there.</summary>
/// <param name="Shades">Where houses, rocks and palms shade what is small; none where a shadow map shows that.</param>
public readonly record struct LandSun(Land Land, Vector3 ToSun, ShadeField? Shades)
{
    /// <summary>Metres below the land. What stands deeper has a roof of its own.</summary>
    private const float Cellar = 5;

    /// <summary>0 to 1, past the dunes.</summary>
    public float OverDunes(Vector3 point) => Land.HeightAt(point.X, point.Z) < point.Y + Cellar ? Land.SunReach(point, ToSun) : 1;

    /// <summary>0 to 1, past all that shades it.</summary>
    /// <param name="width">Of the thing, in metres.</param>
    public float On(Vector3 point, float width) => OverDunes(point) * (Shades?.SunPast(point, width) ?? 1);
}
