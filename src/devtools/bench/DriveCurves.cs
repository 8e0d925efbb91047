using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Drawing;
using Tovan.Engine.Physics;

namespace Tovan.Vantorra.Car;

/// <summary>Follows a test car, draws it plainly, and beside it the curves of how it drives.</summary>
public sealed class DriveCurves : Component
{
    /// <summary>Ten seconds.</summary>
    private const int Samples = 500;

    /// <summary>Metres before the eye, where the curves stand.</summary>
    private const float Distance = 2;

    private const float Width = 1.9f;
    private const float Height = 0.24f;

    private readonly Curve[] _curves =
    [
        new("km/h", 0, 200, 0xFFD060, static car => car.SpeedInHour),
        new("slide, degrees", -60, 60, 0xFF7050, static car => car.VelocityAngle),
        new("turn, degrees a second", -90, 90, 0x60C8FF, static car => car.RB.AngularVelocity.Y.ToDeg()),
        new("steering, degrees", -40, 40, 0x80E080, static car => car.CurrentSteerAngle),
    ];

    private CarController _car = null!;
    private Vector3 _heading = Vector3.UnitZ;

    /// <summary>Names the drive on the picture.</summary>
    [Transient]
    public string Title { get; set; } = "";

    protected override void OnCreated() => _car = GetComponent<CarController>()!;

    protected override void OnPhysicsStep()
    {
        foreach (Curve curve in _curves)
        {
            curve.Values.AddObj_ConstantLength(curve.Read(_car), Samples);
        }
    }

    protected override void OnLateFrame()
    {
        Vector3 flat = Transform.Forward with { Y = 0 };
        _heading = Vector3.Normalize(Vector3.Lerp(_heading, flat, 0.06f) + (flat * 0.001f));
        Vector3 place = Transform.Position;
        Vector3 eye = place - (_heading * 11) + new Vector3(0, 5, 0);
        DebugDraw.Look(eye, place + new Vector3(0, 2.4f, 0));
        DrawSurroundings(place);
        DebugDraw.Box(place + (Transform.Up * 0.75f), Transform.Rotation, new Vector3(1.8f, 0.7f, 4), 0xC9803A);
        DebugDraw.Box(place + (Transform.Up * 1.3f) - (Transform.Forward * 0.3f), Transform.Rotation, new Vector3(1.5f, 0.5f, 1.9f), 0xE8D8B8);
        foreach (Wheel wheel in _car.Wheels)
        {
            int colour = wheel.HasForwardSlip || wheel.HasSideSlip ? 0xFF5030 : 0x303030;
            DebugDraw.Box(wheel.Position, wheel.Rotation, new Vector3(0.3f, wheel.Diameter, wheel.Diameter) * 0.85f, colour);
        }

        for (int i = 0; i < _curves.Length; i++)
        {
            Draw(_curves[i], eye, -0.16f - (i * (Height + 0.04f)));
        }

        DebugDraw.Print($"{Title}   {_car.SpeedInHour:0} km/h   gear {_car.CurrentGear}   {_car.EngineRPM:0} rpm");
    }

    private static void Draw(Curve curve, Vector3 eye, float top)
    {
        Vector3 right = Vector3.Transform(Vector3.UnitX, DebugDraw.EyeRotation);
        Vector3 up = Vector3.Transform(Vector3.UnitY, DebugDraw.EyeRotation);
        Vector3 corner = eye + (Vector3.Transform(Vector3.UnitZ, DebugDraw.EyeRotation) * Distance) - (right * 1.75f) + (up * (top + 0.87f));
        Vector3 At(int i, float value) => corner + (right * (Width * i / Samples * 0.6f)) + (up * (Height * ((value - curve.Low) / (curve.High - curve.Low)).Clamp()));
        DebugDraw.Line(At(0, MathF.Max(0, curve.Low)), At(Samples, MathF.Max(0, curve.Low)), 0x606060);
        for (int i = 1; i < curve.Values.Count; i++)
        {
            DebugDraw.Line(At(i - 1, curve.Values[i - 1]), At(i, curve.Values[i]), curve.Colour);
        }

        DebugDraw.Text(At(0, curve.High), FormattableString.Invariant($"{curve.Name}: {(curve.Values.Count > 0 ? curve.Values[^1] : 0):0}"), curve.Colour);
    }

    /// <summary>Lines on the ground, which show its shape, and whatever stands about.</summary>
    private static void DrawSurroundings(Vector3 around)
    {
        const float cell = 4;
        const int reach = 12;
        float left = MathF.Floor(around.X / cell) * cell;
        float near = MathF.Floor(around.Z / cell) * cell;
        Vector3?[,] points = new Vector3?[(2 * reach) + 1, (2 * reach) + 1];
        for (int i = 0; i <= 2 * reach; i++)
        {
            for (int j = 0; j <= 2 * reach; j++)
            {
                Vector3 above = new(left + ((i - reach) * cell), around.Y + 50, near + ((j - reach) * cell));
                points[i, j] = PhysicsWorld.Raycast(above, -Vector3.UnitY, out RayHit hit, 100, 1 << Layers.Ground) ? hit.Point : null;
                Connect(points[i, j], i > 0 ? points[i - 1, j] : null);
                Connect(points[i, j], j > 0 ? points[i, j - 1] : null);
            }
        }

        foreach (BoxCollider box in SceneObject.FindComponents<BoxCollider>().Where(static box => box.SceneObject.Layer == Layers.Building))
        {
            DebugDraw.Box(box.Transform.Position, box.Transform.Rotation, box.Size, 0x9A8F80);
        }
    }

    private static void Connect(Vector3? a, Vector3? b)
    {
        if (a is { } from && b is { } to)
        {
            DebugDraw.Line(from, to, 0xB09A6A);
        }
    }

    private sealed record Curve(string Name, float Low, float High, int Colour, Func<CarController, float> Read)
    {
        public List<float> Values { get; } = new(Samples);
    }
}
