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

    /// <summary>Nobody sees it larger, and everybody has to load it.</summary>
    private const int LongestSide = 512;

    /// <summary>Calls back with a small square picture, or tells the player why there is none.</summary>
    /// <param name="token">Ends the question, when the screen that wants the picture has gone.</param>
    public static void PickImageFromGallery(Action<Texture> action, CancellationToken token) => PickImage(action, token).Forget();

    /// <summary>The square in its middle.</summary>
    public static Texture ConvertToReadableTexture(Texture originalTexture)
    {
        int side = Math.Min(originalTexture.Width, originalTexture.Height);
        Texture square = CutTexture(originalTexture, (originalTexture.Width - side) / 2, (originalTexture.Height - side) / 2, side, side);
        return side > LongestSide ? square.Scaled(LongestSide, LongestSide)! : square;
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

    private static async GameTask PickImage(Action<Texture> action, CancellationToken token)
    {
        if (await PicturePicker.Pick(Texts.Of("AvatarSelectPanel.Title"), static () => Tip.Show(Texts.Of("UIUtils.DropPicture")), token) is not { } file)
        {
            return;
        }

        if (Read(file, out string complaint) is { } picture)
        {
            action(ConvertToReadableTexture(picture));
        }
        else
        {
            Tip.Show(Texts.Of(complaint));
        }
    }

    private static Texture? Read(string file, out string complaint)
    {
        complaint = "UIUtils.NoPicture";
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
