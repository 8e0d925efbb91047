using Qavi;
using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Engine.Picture;

namespace Tovan.Vantorra.GamingPeripheralSystem;

// Pictures that a player brings along.
public static partial class UIUtils
{
    private const long LongestPicture = 19 * 1024 * 1024;
    private const long MostPixels = 4096 * 4096;
    private const int BytesPerPixel = 4;

    /// <summary>Calls back with a square picture, or not at all when none is chosen or it cannot be read.</summary>
    public static void PickImageFromGallery(Action<Texture> action) => PicturePicker.Pick(file =>
    {
        try
        {
            if (new FileInfo(file).Length > LongestPicture)
            {
                Tip.Show(Texts.Of("UIUtils.cs_22"));
            }
            else if (Texture.Decode(File.ReadAllBytes(file), Path.GetFileName(file), MostPixels) is { } picture)
            {
                action(ConvertToReadableTexture(picture));
            }
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Kernel.Log.Error("Couldn't load texture from {0}: {1}", file, error.Message);
        }
    });

    /// <summary>The square in its middle.</summary>
    public static Texture ConvertToReadableTexture(Texture originalTexture)
    {
        int side = Math.Min(originalTexture.Width, originalTexture.Height);
        return CutTexture(originalTexture, (originalTexture.Width - side) / 2, (originalTexture.Height - side) / 2, side, side);
    }

    public static Texture CutTexture(Texture texture, int x, int y, int width, int height)
    {
        byte[] all = texture.ReadPixels();
        byte[] part = new byte[width * height * BytesPerPixel];
        for (int row = 0; row < height; row++)
        {
            all.AsSpan((((y + row) * texture.Width) + x) * BytesPerPixel, width * BytesPerPixel).CopyTo(part.AsSpan(row * width * BytesPerPixel));
        }

        return new Texture(width, height, part) { Name = texture.Name };
    }

    public static Sprite ConvertTextureToSprite(Texture texture) => new(texture);
}
