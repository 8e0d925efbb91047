using System.Numerics;
using Raylib_cs;

namespace Tovan.Engine.Drawing;

/// <summary>Plain boxes, lines and texts in the world, for whoever wants to see what a calculation does. Without a window nothing happens.</summary>
/// <remarks>What a frame asks for is shown once; what a physics step asks for stays until the next step. Colours are 0xRRGGBB.</remarks>
public static class DebugDraw
{
    private static readonly Shapes s_ofFrame = new();
    private static readonly Shapes s_ofStep = new();
    private static readonly Vector3 s_sun = Vector3.Normalize(new Vector3(0.4f, 1, -0.6f));
    private static bool s_isInstalled;

    /// <summary>Where the shapes are seen from.</summary>
    public static Vector3 EyePosition { get; set; } = new(6, 5, -10);

    public static Quaternion EyeRotation { get; set; } = Quaternion.Identity;

    /// <summary>The vertical opening angle in degrees.</summary>
    public static float EyeAngle { get; set; } = 55;

    /// <summary>Hooks the drawing into the frame. Safe to call again.</summary>
    public static void Install()
    {
        if (!s_isInstalled)
        {
            s_isInstalled = true;
            FrameLoop.AddHook(FramePhase.StepBegin, s_ofStep.Clear, int.MinValue);
            FrameLoop.AddHook(FramePhase.Draw, Draw, DrawOrder.DebugShapes);
            FrameLoop.Resetting += s_ofStep.Clear;
        }
    }

    /// <summary>Turns the eye towards a point.</summary>
    public static void Look(Vector3 from, Vector3 at)
    {
        EyePosition = from;
        Vector3 forward = Vector3.Normalize(at - from);
        float yaw = MathF.Atan2(forward.X, forward.Z);
        float pitch = -MathF.Asin(forward.Y);
        EyeRotation = Quaternion.CreateFromYawPitchRoll(yaw, pitch, 0);
    }

    public static void Line(Vector3 from, Vector3 to, int colour = 0xFFFFFF) => Current?.Lines.Add((from, to, colour));

    /// <summary>The edges of a box.</summary>
    public static void WireBox(Vector3 centre, Quaternion rotation, Vector3 size, int colour = 0xFFFFFF)
    {
        for (int axis = 0; axis < 3; axis++)
        {
            Vector3 along = Axis(axis) * size / 2;
            for (int corner = 0; corner < 4; corner++)
            {
                Vector3 side = (Axis((axis + 1) % 3) * ((corner & 1) - 0.5f) + (Axis((axis + 2) % 3) * ((corner >> 1) - 0.5f))) * size;
                Line(centre + Vector3.Transform(side - along, rotation), centre + Vector3.Transform(side + along, rotation), colour);
            }
        }
    }

    /// <summary>A ball as a ring round each axis.</summary>
    public static void WireSphere(Vector3 centre, float radius, int colour = 0xFFFFFF)
    {
        const int Corners = 16;
        for (int axis = 0; axis < 3; axis++)
        {
            Vector3 from = centre + (Axis((axis + 1) % 3) * radius);
            for (int corner = 1; corner <= Corners; corner++)
            {
                (float sin, float cos) = MathF.SinCos(MathF.Tau * corner / Corners);
                Vector3 to = centre + (((Axis((axis + 1) % 3) * cos) + (Axis((axis + 2) % 3) * sin)) * radius);
                Line(from, to, colour);
                from = to;
            }
        }
    }

    /// <summary>A solid box in a plain light.</summary>
    public static void Box(Vector3 centre, Quaternion rotation, Vector3 size, int colour = 0xC9C0B2) => Current?.Boxes.Add((centre, rotation, size, colour));

    /// <summary>A square grid on the ground.</summary>
    public static void Grid(float size = 100, float spacing = 5, int colour = 0x5A5A5A)
    {
        for (float at = -size / 2; at <= size / 2; at += spacing)
        {
            Line(new Vector3(at, 0, -size / 2), new Vector3(at, 0, size / 2), colour);
            Line(new Vector3(-size / 2, 0, at), new Vector3(size / 2, 0, at), colour);
        }
    }

    /// <summary>A text that stands at a point of the world.</summary>
    public static void Text(Vector3 at, string text, int colour = 0xFFFFFF) => Current?.Texts.Add((at, text, colour));

    /// <summary>The next line of the readout in the upper left corner.</summary>
    public static void Print(string text, int colour = 0xFFFFFF) => Current?.Readout.Add((text, colour));

    private static Shapes? Current => !Gl.IsReady || !s_isInstalled ? null : Clock.InStep ? s_ofStep : s_ofFrame;

    private static void Draw()
    {
        if (!Gl.IsReady)
        {
            return;
        }

        if (Picture.Camera.Main is { } eye)
        {
            EyePosition = eye.Transform.Position;
            EyeRotation = eye.Transform.Rotation;
            EyeAngle = eye.FieldOfView;
        }

        // The drawing library is right-handed: z is mirrored here, on the way out.
        Vector3 forward = Vector3.Transform(Vector3.UnitZ, EyeRotation);
        Vector3 up = Vector3.Transform(Vector3.UnitY, EyeRotation);
        Camera3D camera = new(Mirror(EyePosition), Mirror(EyePosition + forward), Mirror(up), EyeAngle, CameraProjection.Perspective);
        Raylib.BeginMode3D(camera);
        DrawWorld(s_ofStep);
        DrawWorld(s_ofFrame);
        Raylib.EndMode3D();

        int line = 0;
        foreach (Shapes shapes in (ReadOnlySpan<Shapes>)[s_ofStep, s_ofFrame])
        {
            foreach ((Vector3 at, string text, int colour) in shapes.Texts)
            {
                if (Vector3.Dot(at - EyePosition, forward) > 0.1f)
                {
                    Vector2 pixel = Raylib.GetWorldToScreen(Mirror(at), camera);
                    Raylib.DrawText(text, (int)pixel.X, (int)pixel.Y, 20, Colour(colour));
                }
            }

            foreach ((string text, int colour) in shapes.Readout)
            {
                Raylib.DrawText(text, 12, 12 + (24 * line++), 20, Colour(colour));
            }
        }

        s_ofFrame.Clear();
    }

    private static void DrawWorld(Shapes shapes)
    {
        foreach ((Vector3 centre, Quaternion rotation, Vector3 size, int colour) in shapes.Boxes)
        {
            DrawBox(centre, rotation, size, colour);
        }

        foreach ((Vector3 from, Vector3 to, int colour) in shapes.Lines)
        {
            Raylib.DrawLine3D(Mirror(from), Mirror(to), Colour(colour));
        }
    }

    private static void DrawBox(Vector3 centre, Quaternion rotation, Vector3 size, int colour)
    {
        for (int face = 0; face < 6; face++)
        {
            float sign = face < 3 ? 1 : -1;
            Vector3 normal = Axis(face % 3) * sign;
            Vector3 a = Axis((face + 1) % 3) * size / 2;
            Vector3 b = Axis((face + 2) % 3) * size / 2 * sign;
            Vector3 middle = normal * size / 2;
            float light = 0.35f + (0.65f * MathF.Max(0, Vector3.Dot(Vector3.Transform(normal, rotation), s_sun)));
            Color shaded = Colour(colour, light);
            Vector3 p = Corner(middle - a - b);
            Vector3 q = Corner(middle + a - b);
            Vector3 r = Corner(middle + a + b);
            Vector3 s = Corner(middle - a + b);

            // Mirrored, so the corners run the other way round.
            Raylib.DrawTriangle3D(p, r, q, shaded);
            Raylib.DrawTriangle3D(p, s, r, shaded);
        }

        Vector3 Corner(Vector3 local) => Mirror(centre + Vector3.Transform(local, rotation));
    }

    private static Vector3 Axis(int index) => index switch { 0 => Vector3.UnitX, 1 => Vector3.UnitY, _ => Vector3.UnitZ };

    private static Vector3 Mirror(Vector3 point) => point with { Z = -point.Z };

    private static Color Colour(int rgb, float light = 1) =>
        new((byte)((rgb >> 16 & 255) * light), (byte)((rgb >> 8 & 255) * light), (byte)((rgb & 255) * light), (byte)255);

    private sealed class Shapes
    {
        public readonly List<(Vector3 From, Vector3 To, int Colour)> Lines = [];
        public readonly List<(Vector3 Centre, Quaternion Rotation, Vector3 Size, int Colour)> Boxes = [];
        public readonly List<(Vector3 At, string Text, int Colour)> Texts = [];
        public readonly List<(string Text, int Colour)> Readout = [];

        public void Clear()
        {
            Lines.Clear();
            Boxes.Clear();
            Texts.Clear();
            Readout.Clear();
        }
    }
}
