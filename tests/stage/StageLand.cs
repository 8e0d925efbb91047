using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Picture;
using Tovan.Engine.Terrain;

namespace Tovan.Stage;

/// <summary>The bare land under its sky, for whatever shall be seen outdoors.</summary>
public static class StageLand
{
    /// <returns>What draws the land.</returns>
    public static GroundRenderer Add(Land land, Vector3 sunAngles)
    {
        SceneObject sun = new("Sun");
        sun.AddComponent<Light>();
        sun.Transform.EulerAngles = sunAngles;
        new SceneObject("Air").AddComponent<Atmosphere>();
        new SceneObject("Grading").AddComponent<Volume>();
        GroundRenderer ground = new SceneObject("Ground").AddComponent<GroundRenderer>();
        ground.Land = land;
        return ground;
    }
}
