using System.Runtime.InteropServices;
using SkiaSharp;

namespace Tovan.Engine.Picture;

/// <summary>Cameras store a photo as their chip lies, and beside it the way to turn it.</summary>
internal static class Uprightness
{
    /// <summary>The same bitmap where nothing has to be turned, else another one: the given one has ended then.</summary>
    public static SKBitmap Upright(SKBitmap stored, SKEncodedOrigin origin)
    {
        if (origin == SKEncodedOrigin.TopLeft)
        {
            return stored;
        }

        // Where the first stored pixel belongs; from the fifth origin on, stored rows are columns.
        bool isRight = origin is SKEncodedOrigin.TopRight or SKEncodedOrigin.BottomRight or SKEncodedOrigin.RightTop or SKEncodedOrigin.RightBottom;
        bool isLow = origin is SKEncodedOrigin.BottomRight or SKEncodedOrigin.BottomLeft or SKEncodedOrigin.RightBottom or SKEncodedOrigin.LeftBottom;
        bool liesOnSide = origin >= SKEncodedOrigin.LeftTop;
        (int width, int height) = liesOnSide ? (stored.Height, stored.Width) : (stored.Width, stored.Height);
        SKBitmap upright = new(stored.Info.WithSize(width, height));
        ReadOnlySpan<uint> from = MemoryMarshal.Cast<byte, uint>(stored.GetPixelSpan());
        Span<uint> to = MemoryMarshal.Cast<byte, uint>(upright.GetPixelSpan());
        for (int row = 0; row < stored.Height; row++)
        {
            for (int column = 0; column < stored.Width; column++)
            {
                (int x, int y) = liesOnSide ? (row, column) : (column, row);
                to[((isLow ? height - 1 - y : y) * width) + (isRight ? width - 1 - x : x)] = from[(row * stored.Width) + column];
            }
        }

        stored.Dispose();
        return upright;
    }
}
