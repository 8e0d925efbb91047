using Tovan.Engine;
using Tovan.Engine.Drawing;
using Tovan.Engine.Interface;
using Tovan.Engine.Picture;

namespace Vantorra.Logic.GamingPeripheralSystem;

/// <summary>What is on the screen, out of focus, for panels that want to stand in front of it.</summary>
public static class BackgroundCaptureMgr
{
    /// <summary>Ends when the next frame has been drawn; null without a window.</summary>
    public static async GameTask<Sprite?> Capture()
    {
        Sprite? taken = null;
        if (Window.IsOpen)
        {
            Window.TakeBlurred((width, height, pixels) => taken = new Sprite(new Texture(width, height, pixels)));
            await GameTask.AfterDrawing();
        }

        return taken;
    }
}
