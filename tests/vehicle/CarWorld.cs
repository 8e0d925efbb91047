using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Maths;
using Tovan.Engine.Physics;

namespace Tovan.Vantorra.Car.Tests;

/// <summary>An endless plain, and cars on it.</summary>
public abstract class CarWorld : FreshWorld
{
    protected const float Step = 0.02f;
    private static readonly GroundHeights s_flat = new(new float[GroundHeights.Samples * GroundHeights.Samples]);

    protected static SceneObject AddGround(GroundType type = GroundType.Asphalt, Func<float, float>? height = null)
    {
        SceneObject tile = new("Ground") { Layer = Layers.Ground };
        tile.Transform.Position = new Vector3(-GroundHeights.TileSize / 2, 0, 0);
        tile.AddComponent<GroundCollider>().Heights = height is null ? s_flat : Shape(height);
        tile.AddComponent<ObjectGroundEntity>().GroundType = type;
        return tile;
    }

    protected static CarParameter Settings(string file = "Car_01") => Assets.Load<CarParameter>("Assets/Vantorra/Configs/Car/V1/" + file)!;

    /// <summary>With its model's settings in force.</summary>
    protected static CarController AddCar(Vector3 place, ICarControl? driver = null, string model = "Car_01", string template = "Car_Logic")
    {
        SceneObject made = SceneObject.Instantiate(Assets.Load<SceneObject>($"Assets/Vantorra/BundleResources/Car/{template}.prefab")!, place, Quaternion.Identity);
        CarController car = made.GetComponent<CarController>()!;
        car.CarControl = driver;
        car.ApplyCarParameter(Settings(model));
        Run(Step);
        return car;
    }

    protected static void Run(float seconds, Action? each = null)
    {
        for (int i = 0; i < MathF.Round(seconds / Step); i++)
        {
            FrameLoop.RunFrame(Step);
            each?.Invoke();
        }
    }

    protected static float YawRate(CarController car) => car.RB.AngularVelocity.Y * MathEx.RadiansToDegrees;

    private static GroundHeights Shape(Func<float, float> height)
    {
        float[] heights = new float[GroundHeights.Samples * GroundHeights.Samples];
        for (int i = 0; i < heights.Length; i++)
        {
            heights[i] = height(i / GroundHeights.Samples * GroundHeights.CellSize);
        }

        return new GroundHeights(heights);
    }
}
