using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Drawing;

namespace Tovan.Vantorra.App;

/// <summary>A lit box on the ground: what the window shows until the game itself starts there.</summary>
internal sealed class Yard : Component
{
    protected override void OnCreated() => DebugDraw.Look(new Vector3(4, 3.5f, -8), new Vector3(0, 1, 0));

    protected override void OnFrame()
    {
        Quaternion turn = Quaternion.CreateFromAxisAngle(Vector3.UnitY, (float)Clock.Time * 0.4f);
        DebugDraw.Box(new Vector3(0, -0.5f, 0), Quaternion.Identity, new Vector3(60, 1, 60), 0x8C7B5E);
        DebugDraw.Box(new Vector3(0, 1, 0), turn, new Vector3(2), 0xD2642C);
    }
}
