using Raylib_cs;
using SkiaSharp;
using Tovan.Engine.Drawing;

namespace Tovan.Engine.Interface;

/// <summary>The game's sign in its title bar, in the task bar and where one changes between windows.</summary>
public static unsafe class WindowIcon
{
    /// <summary>Desktops take the nearest one.</summary>
    private static readonly int[] s_sizes = [16, 24, 32, 48, 64, 128];

    public static void Show(Sprite? sign)
    {
        if (!Window.IsOpen || sign is null)
        {
            return;
        }

        SKBitmap[] pictures = [.. s_sizes.Select(size => Draw(sign, size))];
        Raylib_cs.Image* images = stackalloc Raylib_cs.Image[pictures.Length];
        for (int i = 0; i < pictures.Length; i++)
        {
            images[i] = new Raylib_cs.Image { Data = (void*)pictures[i].GetPixels(), Width = s_sizes[i], Height = s_sizes[i], Mipmaps = 1, Format = PixelFormat.UncompressedR8G8B8A8 };
        }

        Raylib.SetWindowIcons(images, pictures.Length);
        Array.ForEach(pictures, static picture => picture.Dispose());
    }

    private static SKBitmap Draw(Sprite sign, int size)
    {
        SKBitmap drawn = new(new SKImageInfo(size, size, SKColorType.Rgba8888, SKAlphaType.Premul));
        using SKCanvas canvas = new(drawn);
        canvas.Clear();
        sign.DrawTo(canvas, new SKRect(0, 0, size, size));
        canvas.Flush();
        return drawn;
    }
}
