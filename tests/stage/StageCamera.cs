using System.Numerics;
using Raylib_cs;
using Tovan.Engine;
using Tovan.Engine.Drawing;

namespace Tovan.Stage;

/// <summary>Lets the mouse look around: drag with the right button to turn, roll the wheel to fly.</summary>
internal static class StageCamera
{
    public static void Install() => FrameLoop.AddHook(FramePhase.AfterLate, Move);

    private static void Move()
    {
        if (!Window.IsOpen)
        {
            return;
        }

        if (Raylib.IsMouseButtonDown(MouseButton.Right))
        {
            Vector2 moved = Raylib.GetMouseDelta() * 0.005f;
            DebugDraw.EyeRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitY, moved.X) * DebugDraw.EyeRotation
                * Quaternion.CreateFromAxisAngle(Vector3.UnitX, moved.Y);
        }

        DebugDraw.EyePosition += Vector3.Transform(Vector3.UnitZ, DebugDraw.EyeRotation) * Raylib.GetMouseWheelMove() * 2;
    }
}
