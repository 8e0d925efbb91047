using Tovan.Engine.Drawing;

namespace Tovan.Engine.Picture;

/// <summary>Draws what the cameras see, each frame.</summary>
public static class WorldRenderer
{
    private static bool s_isInstalled;

    /// <summary>Hooks drawing into the frame; the first camera does it.</summary>
    public static void Install()
    {
        if (!s_isInstalled)
        {
            s_isInstalled = true;
            FrameLoop.AddHook(FramePhase.Draw, Draw, DrawOrder.World);
        }
    }

    private static void Draw()
    {
        if (!Gl.IsReady)
        {
            return;
        }
    }
}
