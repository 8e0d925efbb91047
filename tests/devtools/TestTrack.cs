using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Physics;
using Tovan.Vantorra.Car;

namespace Tovan.Vantorra.Debug.Tests;

/// <summary>Flat asphalt with a car on it, for the test bench.</summary>
internal static class TestTrack
{
    public static void Run(float seconds)
    {
        for (int i = 0; i < MathF.Round(seconds / 0.02f); i++)
        {
            FrameLoop.RunFrame(0.02);
        }
    }

    /// <summary>Five kilometres ahead, which is enough to brake from any speed. A slope falls to the right of the car.</summary>
    public static CarController CreateCar(float slopeDegrees = 0)
    {
        float[] heights = new float[GroundHeights.Samples * GroundHeights.Samples];
        for (int i = 0; i < heights.Length; i++)
        {
            // The car stands in the middle of a tile.
            heights[i] = ((GroundHeights.Cells / 2) - (i % GroundHeights.Samples)) * GroundHeights.CellSize * MathF.Tan(slopeDegrees * MathF.PI / 180);
        }

        GroundHeights ground = new(heights);
        for (int row = -1; row < 4; row++)
        {
            SceneObject tile = new("Ground") { Layer = Layers.Ground };
            tile.Transform.Position = new Vector3(-0.5f, 0, row) * GroundHeights.TileSize;
            tile.AddComponent<GroundCollider>().Heights = ground;
            tile.AddComponent<ObjectGroundEntity>().GroundType = GroundType.Asphalt;
        }

        return PlaceCar();
    }

    /// <summary>For rigs that drive for an hour, wherever their circles lead them.</summary>
    public static CarController CreateCarOnEndlessPlain(GroundType ground = GroundType.Asphalt)
    {
        SceneObject plain = new("Plain") { Layer = Layers.Ground };
        plain.Transform.Position = new Vector3(0, -5, 0);
        plain.AddComponent<BoxCollider>().Size = new Vector3(100_000, 10, 100_000);
        plain.AddComponent<ObjectGroundEntity>().GroundType = ground;
        return PlaceCar();
    }

    /// <summary>A player's input with the camera beside it, as matches have them.</summary>
    public static SceneObject CreateDriver(CarController car)
    {
        SceneObject seat = new("Seat");
        SceneObject driver = new("Driver");
        driver.Transform.SetParent(seat.Transform);
        driver.AddComponent<CarControllerInput>().Init(car);
        CameraController rig = SceneObject.Instantiate(Assets.Load<SceneObject>("cars/parts/CameraRig")!).GetComponent<CameraController>()!;
        rig.Transform.SetParent(seat.Transform);
        rig.Init(car);
        return driver;
    }

    private static CarController PlaceCar()
    {
        CarController car = SceneObject.Instantiate(Assets.Load<SceneObject>("cars/Car_Logic")!, new Vector3(0, 0.1f, 0), Quaternion.Identity).GetComponent<CarController>()!;
        car.ApplyCarParameter(Assets.Load<CarParameter>("cars/settings/V1/Car_01"));
        return car;
    }
}
