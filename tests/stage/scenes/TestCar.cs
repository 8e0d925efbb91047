using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Drawing;
using Tovan.Engine.Physics;
using Tovan.Vantorra.Car;

namespace Tovan.Stage.Scenes;

/// <summary>The Scout on its keys over bare ground. Keys 1 to 4 go to the flat with its wall, the ramp, the dunes and the steep slope.</summary>
public sealed class TestCar : StageScene
{
    private const float StartZ = 60;
    private const float DunesZ = 420;
    private const float SlopeZ = 720;
    private static readonly float s_steepness = MathF.Tan(30 * MathF.PI / 180);

    public override void Build()
    {
        float[] heights = new float[GroundHeights.Samples * GroundHeights.Samples];
        for (int i = 0; i < heights.Length; i++)
        {
            heights[i] = Height(i % GroundHeights.Samples * GroundHeights.CellSize, i / GroundHeights.Samples * GroundHeights.CellSize);
        }

        SceneObject ground = new("Ground") { Layer = Layers.Ground };
        ground.AddComponent<GroundCollider>().Heights = new GroundHeights(heights);

        // Placed so that the ramp's lower edge lies in the ground.
        const float rampAngle = 15 * MathF.PI / 180;
        AddBlock("Ramp", new Vector3(640, 0.85f, 320), new Vector3(6, 1, 10), Quaternion.CreateFromAxisAngle(Vector3.UnitX, -rampAngle));
        AddBlock("Wall", new Vector3(670, 1.5f, 160), new Vector3(1, 3, 80), Quaternion.Identity);
        ground.AddComponent<ObjectGroundEntity>().GroundType = GroundType.Sand;
        CarController car = Drive.AddCar(new Vector3(640, 0.05f, StartZ), 0, "Car_01");
        car.SceneObject.AddComponent<Driver>();
    }

    private static float Height(float x, float z)
    {
        float dunes = Math.Clamp((z - DunesZ) / 40, 0, 1) * Math.Clamp((SlopeZ - 40 - z) / 40, 0, 1);
        float rolling = 2.5f * (1 - MathF.Cos((z - DunesZ) * 0.11f)) * (1 + (0.4f * MathF.Sin(x * 0.07f)));
        return (dunes * rolling) + (Math.Clamp(z - SlopeZ, 0, 45) * s_steepness);
    }

    private static void AddBlock(string name, Vector3 position, Vector3 size, Quaternion rotation)
    {
        SceneObject block = new(name) { Layer = Layers.Building };
        block.Transform.SetPose(position, rotation);
        block.AddComponent<BoxCollider>().Size = size;
        block.AddComponent<Block>();
    }

    private sealed class Block : Component
    {
        protected override void OnFrame() => DebugDraw.Box(Transform.Position, Transform.Rotation, GetComponent<BoxCollider>()!.Size, 0x9A8F80);
    }

    private sealed class Driver : Component
    {
        private static readonly (string Key, float Z)[] s_places = [("one", StartZ), ("two", 260), ("three", DunesZ - 30), ("four", SlopeZ - 30)];

        private CarController _car = null!;
        private Vector3 _heading = Vector3.UnitZ;

        protected override void OnStarted() => _car = GetComponent<CarController>()!;

        protected override void OnFrame()
        {
            for (int i = 0; i < s_places.Length; i++)
            {
                if (Keys.IsPressed(s_places[i].Key))
                {
                    float z = s_places[i].Z;
                    _car.UpdateTransform(new Vector3(640, Height(640, z) + 0.2f, z), Quaternion.Identity);
                    _car.ResettingVehicle();
                }
            }
        }

        protected override void OnLateFrame()
        {
            Vector3 flat = Transform.Forward with { Y = 0 };
            _heading = Vector3.Normalize(Vector3.Lerp(_heading, flat, 0.08f) + (flat * 0.001f));
            Vector3 position = Transform.Position;
            DebugDraw.Look(position - (_heading * 9) + new Vector3(0, 3.5f, 0), position + new Vector3(0, 1, 0));
            DrawGround(position);
            DebugDraw.Print($"{_car.SpeedInHour:0} km/h   gear {_car.CurrentGear}   height {position.Y:0.00}   {string.Join("  ", _car.Wheels.Select(Tell))}");
        }

        private static string Tell(Wheel wheel) =>
            wheel.Hitting ? $"{wheel.Name} {wheel.ForwardSlipNormalized:0.00}/{wheel.SidewaysSlipNormalized:0.00}" : $"{wheel.Name} in the air";

        private static void DrawGround(Vector3 around)
        {
            const int reach = 16;
            const float cell = GroundHeights.CellSize;
            float left = MathF.Floor(around.X / cell) * cell;
            float near = MathF.Floor(around.Z / cell) * cell;
            for (int i = -reach; i <= reach; i++)
            {
                for (int j = -reach; j < reach; j++)
                {
                    DrawLine(left + (i * cell), near + (j * cell), left + (i * cell), near + ((j + 1) * cell));
                    DrawLine(left + (j * cell), near + (i * cell), left + ((j + 1) * cell), near + (i * cell));
                }
            }
        }

        private static void DrawLine(float x1, float z1, float x2, float z2) =>
            DebugDraw.Line(new Vector3(x1, Height(x1, z1), z1), new Vector3(x2, Height(x2, z2), z2), 0xB09A6A);
    }
}
