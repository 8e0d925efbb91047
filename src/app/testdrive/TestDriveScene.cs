using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Drawing;
using Tovan.Engine.Physics;
using Tovan.Engine.Picture;
using Tovan.Engine.Terrain;
using Tovan.Vantorra.Car;

namespace Tovan.Vantorra.TestDrive;

/// <summary>A car on the road through the desert, for everybody who has just started the game and wants to drive at once.</summary>
public static class TestDriveScene
{
    public const string Name = "TestDrive";

    private const string LandLocation = "lands/Desert";
    private const float StartZ = 214;

    /// <summary>Where the tiles that cars can drive on begin, in x and z; two by two of them hold the whole land.</summary>
    private const float FirstTile = -GroundHeights.TileSize;

    private static Land s_land = null!;
    private static Task<GroundHeights[]>? s_heights;

    /// <summary>Begins with the ground that cars drive on, on other threads, while the game still starts.</summary>
    public static void MeasureGround()
    {
        s_land = Assets.Load<Land>(LandLocation)!;
        s_heights = Task.Run(static () => Enumerable.Range(0, 4).AsParallel().AsOrdered().Select(static tile => Measure(Corner(tile))).ToArray());
    }

    /// <summary>Begins with the ground that is seen.</summary>
    public static void Prepare()
    {
        GroundRenderer.BuildAhead(s_land, DrivenCar.PlaceOnRoad(s_land, StartZ).Place, DesertWorld.ToSun).Forget();
    }

    /// <summary>Makes the objects of the scene.</summary>
    public static void Build()
    {
        if (s_heights is null)
        {
            MeasureGround();
        }

        if (Window.TargetFrameRate > 0)
        {
            Window.TargetFrameRate = 60;
        }

        DesertWorld.Build(s_land);
        DesertWorld.MakeSolid();
        GroundHeights[] heights = s_heights!.Result;
        for (int i = 0; i < heights.Length; i++)
        {
            SceneObject tile = new("Tile") { Layer = Layers.Ground };
            tile.Transform.Position = Corner(i);
            tile.AddComponent<GroundCollider>().Heights = heights[i];
        }

        (Vector3 place, float heading) = DrivenCar.PlaceOnRoad(s_land, StartZ);
        CarController car = DrivenCar.Create(place, heading, s_land);
        if (Camera.Main is null)
        {
            new SceneObject("Camera") { Tag = "MainCamera" }.AddComponent<Camera>();
        }

        SceneObject view = new("Chase camera");
        view.AddComponent<ChaseCamera>().Follow(car, s_land);
        view.AddComponent<SteadyFrames>();
        if (Assets.Load<SceneObject>("startup/TestDrive") is { } display)
        {
            SceneObject.Instantiate(display).GetComponent<DriveDisplay>()!.Car = car;
        }
    }

    private static Vector3 Corner(int tile) => new(FirstTile + (tile % 2 * GroundHeights.TileSize), 0, FirstTile + (tile / 2 * GroundHeights.TileSize));

    private static GroundHeights Measure(Vector3 corner)
    {
        float[] heights = new float[GroundHeights.Samples * GroundHeights.Samples];
        s_land.SampleHeights(corner.X, corner.Z, GroundHeights.CellSize, GroundHeights.Samples, GroundHeights.Samples, heights);
        return new GroundHeights(heights);
    }
}
