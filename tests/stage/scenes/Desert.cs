using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Picture;
using Tovan.Engine.Terrain;
using Tovan.Vantorra.TestDrive;

namespace Tovan.Stage.Scenes;

/// <summary>Two kilometres of dunes with a road, plants, rocks, buildings and three cars, one of which drives in circles.</summary>
/// <remarks>Keys 1 to 7 choose a view, F1 to F6 the quality, w a s d q e and the mouse fly, c shows the counters, v makes them wait for the card, p, b and l switch full-screen features.</remarks>
public sealed class Desert : StageScene
{
    private static readonly Vector3 s_circle = new(25, 0, 250);

    public override void Build()
    {
        Land land = Assets.Load<Land>("lands/Desert")!;
        DesertWorld.Build(land);
        StageCar driver = StageCar.Create("meshes/car/Rover", land);
        driver.Drive(s_circle, 24);
        StageCar.Create("meshes/car/Pickup", land).Park(new Vector2(s_circle.X + 3, s_circle.Z + 2), 215);
        StageCar.Create("meshes/car/Dasher", land).Park(new Vector2(s_circle.X + 7.5f, s_circle.Z - 3), 165);

        SceneObject eye = new("Camera") { Tag = "MainCamera" };
        eye.AddComponent<Camera>();
        eye.AddComponent<FlyingEye>().Show(land, driver);
    }
}
