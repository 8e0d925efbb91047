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
    private const string NoPicture = "UIUtils.NoPicture";

    /// <summary>Calls back with a square picture, or tells the player why there is none.</summary>
    public static void PickImageFromGallery(Action<Texture> action) => PicturePicker.Pick(
        file =>
        {
            if (Read(file, out string complaint) is { } picture)
            {
                action(ConvertToReadableTexture(picture));
            }
            else
            {
                Tip.Show(Texts.Of(complaint));
            }
        },
        static () => Tip.Show(Texts.Of(NoPicture)));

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

    private static Texture? Read(string file, out string complaint)
    {
        complaint = NoPicture;
        try
        {
            if (new FileInfo(file).Length <= LongestPicture)
            {
                return Texture.Decode(File.ReadAllBytes(file), Path.GetFileName(file), MostPixels);
            }

            complaint = "UIUtils.cs_22";
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Kernel.Log.Error("Couldn't load texture from {0}: {1}", file, error.Message);
        }

        return null;
    }
}
