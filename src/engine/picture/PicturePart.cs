using Raylib_cs;
using Tovan.Engine.Drawing;

[assembly: Tovan.Engine.EnginePart<Tovan.Engine.Picture.PicturePart>]

namespace Tovan.Engine.Picture;

/// <summary>Brings cameras, materials and textures into the layer.</summary>
internal sealed class PicturePart : IEnginePart
{
    public static void Install()
    {
        PictureAssets.Register();
        Viewpoint.Finder = static () => Camera.Main is { } camera ? camera.Transform : null;
        FrameLoop.AddHook(FramePhase.Draw, KeepFrame, DrawOrder.Present - 1);
    }

    private static void KeepFrame()
    {
        if (Gl.IsReady)
        {
            Rlgl.DrawRenderBatchActive();
            LastFrame.Keep();
        }
    }
}
