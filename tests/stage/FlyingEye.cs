using System.Numerics;
using Raylib_cs;
using Tovan.Engine;
using Tovan.Engine.Drawing;
using Tovan.Engine.Maths;
using Tovan.Engine.Picture;
using Tovan.Engine.Terrain;
using Material = Tovan.Engine.Picture.Material;
using Transform = Tovan.Engine.Transform;

namespace Tovan.Stage;

/// <summary>A camera that shows set views of a car and its land, and can be flown from there.</summary>
[CallbackOrder(Late = 50)]
public sealed class FlyingEye : Component
{
    private static readonly string[] s_digits = ["one", "two", "three", "four", "five", "six", "seven"];

    private Land _land = null!;
    private StageCar _car = null!;
    private int _view = 1;
    private Vector2 _turn;
    private bool _showsCounters;

    public void Show(Land land, StageCar car)
    {
        _land = land;
        _car = car;
    }

    protected override void OnLateFrame()
    {
        for (int i = 0; i < s_digits.Length; i++)
        {
            _view = Keys.IsPressed(s_digits[i]) ? i + 1 : _view;
        }

        for (int i = 0; i < Quality.Levels.Count; i++)
        {
            Quality.Number = Keys.IsPressed($"f{i + 1}") ? i : Quality.Number;
        }

        ToggleFeatures();
        Fly();
        if (_view > 0)
        {
            ShowView();
        }

        _showsCounters ^= Keys.IsPressed("c");
        PictureCounters.WaitsForCard ^= Keys.IsPressed("v");
        if (_showsCounters)
        {
            PrintCounters();
        }
    }

    /// <summary>p, b and l switch the full-screen features of a match.</summary>
    private void ToggleFeatures()
    {
        if (Keys.IsPressed("p"))
        {
            Material poison = Toggle("poison");
            poison.SetFloat("_Intensity", 0.6f);
            poison.SetVector("_Center", new Vector4(_car.Transform.Position.X, _car.Transform.Position.Z, 0, 0));
            poison.SetFloat("_Radius", 30);
        }

        if (Keys.IsPressed("b"))
        {
            Toggle("radialblur").SetFloat("_Strength", 0.12f);
        }

        if (Keys.IsPressed("l"))
        {
            Toggle("speedlines").SetFloat("_Strength", 1);
        }
    }

    private static Material Toggle(string name)
    {
        ShaderFeature feature = ScreenFeatures.Find<ShaderFeature>(name) ?? new ShaderFeature(name, new Material(name)) { IsActive = false };
        feature.IsActive = !feature.IsActive;
        if (!ScreenFeatures.All.Contains(feature))
        {
            ScreenFeatures.All.Add(feature);
        }

        return feature.Material;
    }

    private static void PrintCounters()
    {
        DebugDraw.Print($"{Quality.Current.Name}: {PictureCounters.DrawCalls} calls, {PictureCounters.Triangles} triangles, {PictureCounters.Milliseconds:0.0} ms, {PictureCounters.AllocatedBytes} bytes");
        foreach (PicturePass pass in Enum.GetValues<PicturePass>())
        {
            PassCount count = PictureCounters.Of(pass);
            DebugDraw.Print($"{pass}: {count.DrawCalls} calls, {count.Triangles} triangles, {count.Milliseconds:0.0} ms");
        }
    }

    private void Fly()
    {
        Vector3 move = new(Held("d") - Held("a"), Held("e") - Held("q"), Held("w") - Held("s"));
        bool turns = Window.IsOpen && Raylib.IsMouseButtonDown(MouseButton.Right);
        if (move == default && !turns)
        {
            return;
        }

        if (_view > 0)
        {
            Vector3 angles = Transform.EulerAngles;
            _turn = new Vector2(angles.X, angles.Y);
            _view = 0;
        }

        Vector2 mouse = turns ? Raylib.GetMouseDelta() : default;
        _turn += new Vector2(mouse.Y, mouse.X) * 0.2f;
        Transform.EulerAngles = new Vector3(_turn.X, _turn.Y, 0);
        Transform.Position += Vector3.Transform(move, Transform.Rotation) * (Keys.IsHeld("leftshift") ? 80 : 18) * Clock.UnscaledDeltaTime;
    }

    private static float Held(string key) => Keys.IsHeld(key) ? 1 : 0;

    private void ShowView()
    {
        Transform car = _car.Transform;
        Vector3 heading = Vectors.Normalise(Vectors.Flat(car.Forward));
        Vector3 right = new(heading.Z, 0, -heading.X);
        Vector3 At(float x, float y, float z) => car.Position + (right * x) + (Vector3.UnitY * y) + (heading * z);
        (Vector3 from, Vector3 to, float fieldOfView) = _view switch
        {
            1 => (At(0f, 2.9f, -7.5f), At(0, 1.3f, 3), 60f),
            2 => (At(4.4f, 1.0f, 6.3f), At(1.15f, 1.45f, 0), 42),
            3 => (At(15, 6.5f, 20), At(2, 2.2f, 0), 45),
            4 => Road(240, 9, 80, 45f),
            5 => Road(285, 4.5f, 45, 45f),
            6 => (new Vector3(-60, _land.HeightAt(-60, 180) + 55, 180), new Vector3(0, 10, 330), 50),
            _ => (new Vector3(37, _land.HeightAt(37, 244) + 1.4f, 244), new Vector3(30, _land.HeightAt(30, 250) + 0.9f, 250), 45),
        };
        from.Y = MathF.Max(from.Y, _land.SurfaceAt(from.X, from.Z) + 0.5f);
        Transform.Position = from;
        Transform.LookAt(to);
        GetComponent<Camera>()!.FieldOfView = fieldOfView;
    }

    private (Vector3 From, Vector3 To, float FieldOfView) Road(float z, float height, float ahead, float fieldOfView)
    {
        Vector2 here = _land.Roads.Lines[0].MinBy(p => MathF.Abs(p.Y - z));
        Vector2 there = _land.Roads.Lines[0].MinBy(p => MathF.Abs(p.Y - z - ahead));
        return (Vectors.FromMap(here, _land.HeightAt(here.X, here.Y) + height) + new Vector3(2, 0, 0), Vectors.FromMap(there, _land.HeightAt(there.X, there.Y) + 1), fieldOfView);
    }
}
