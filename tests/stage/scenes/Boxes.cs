using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Drawing;

namespace Tovan.Stage.Scenes;

/// <summary>Boxes, lines and texts: shows that the stage works, and which way the axes run.</summary>
public sealed class Boxes : StageScene
{
    public override void Build()
    {
        DebugDraw.Look(new Vector3(4, 4, -9), new Vector3(0, 1, 0));
        new SceneObject("Box").AddComponent<Spinner>().Transform.Position = new Vector3(0, 1, 0);
    }

    private sealed class Spinner : Component
    {
        protected override void OnPhysicsStep()
        {
            if (Keys.IsHeld("left"))
            {
                Transform.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitY, (float)Clock.Time);
            }
        }

        protected override void OnFrame()
        {
            DebugDraw.Grid();
            DebugDraw.Box(Transform.Position, Transform.Rotation, new Vector3(2), 0xC9803A);
            DebugDraw.WireBox(Transform.Position, Transform.Rotation, new Vector3(2.02f), 0x202020);
            DebugDraw.Line(Vector3.UnitY * 0.02f, Vector3.UnitX * 4, 0xFF4040);
            DebugDraw.Line(Vector3.Zero, Vector3.UnitY * 4, 0x40FF40);
            DebugDraw.Line(Vector3.UnitY * 0.02f, Vector3.UnitZ * 4, 0x6060FF);
            DebugDraw.Text(Vector3.UnitX * 4, "x right", 0xFF4040);
            DebugDraw.Text(Vector3.UnitY * 4, "y up", 0x40FF40);
            DebugDraw.Text(Vector3.UnitZ * 4, "z forward", 0x6060FF);
            DebugDraw.Print($"{1 / Clock.SmoothDeltaTime:0} frames a second");
        }
    }
}
