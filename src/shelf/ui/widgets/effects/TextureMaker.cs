using Tovan.Engine.Maths;
using Tovan.Engine.Picture;

namespace QaviFramework;

/// <summary>Small textures that code makes: plain ones, a dot, corners and a cross.</summary>
public static class TextureMaker
{
    private const float GreyAlpha = 0.5f;

    public static Texture Monochromatic(Colour color) => Make(1, (_, _) => color, TextureFilter.Hard);

    public static Texture Monochromatic(int size, Colour color) => Make(size, (_, _) => color);

    public static Texture Gray(float gray) => Monochromatic(new Colour(gray, gray, gray, GreyAlpha));

    public static Texture Gray(int size, float gray) => Monochromatic(size, new Colour(gray, gray, gray, GreyAlpha));

    public static Texture Dot(int size, Colour fg, Colour bg)
    {
        int half = size / 2;
        return Make(size, (x, y) => ((x - half) * (x - half)) + ((y - half) * (y - half)) < half * half ? fg : bg);
    }

    public static Texture CornerTopLeft(int size, Colour fg, Colour bg) => Make(size, (x, y) => x < size / 2 && y > size / 2 ? fg : bg);

    public static Texture CornerTopRight(int size, Colour fg, Colour bg) => Make(size, (x, y) => x > size / 2 && y > size / 2 ? fg : bg);

    public static Texture CornerBottomLeft(int size, Colour fg, Colour bg) => Make(size, (x, y) => x < size / 2 && y < size / 2 ? fg : bg);

    public static Texture CornerBottomRight(int size, Colour fg, Colour bg) => Make(size, (x, y) => x > size / 2 && y < size / 2 ? fg : bg);

    /// <param name="size">Pixels.</param>
    /// <param name="thickness">Pixels beside the two lines.</param>
    /// <param name="fg">Of the lines.</param>
    /// <param name="bg">Of the rest.</param>
    public static Texture Cross(int size, int thickness, Colour fg, Colour bg) =>
        Make(size, (x, y) => Math.Abs(x - y) <= thickness || Math.Abs(x + y - size) <= thickness ? fg : bg);

    /// <summary>x runs from the left, y from the lower edge.</summary>
    private static Texture Make(int size, Func<int, int, Colour> pixel, TextureFilter filter = TextureFilter.Smooth)
    {
        byte[] rgba = new byte[size * size * 4];
        for (int y = 0; y < size; y++)
        {
            for (int x = 0; x < size; x++)
            {
                // Rows of a texture run from the top.
                BitConverter.TryWriteBytes(rgba.AsSpan((((size - 1 - y) * size) + x) * 4), pixel(x, y).ToBytes());
            }
        }

        return new Texture(size, size, rgba) { Filter = filter };
    }
}
