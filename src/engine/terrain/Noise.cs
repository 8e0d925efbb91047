using System.Runtime.CompilerServices;

namespace Tovan.Engine.Terrain;

/// <summary>Smooth chance over a plane, the same for the same place each time, on any thread.</summary>
public static class Noise
{
    private static readonly byte[] s_order = Shuffle();

    /// <summary>About -1 to 1, with a wavelength of about 1.</summary>
    // SPEED: a start asks for millions of heights at once, long before the runtime would look at this code again.
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public static float At(float x, float y)
    {
        float cellX = MathF.Floor(x);
        float cellY = MathF.Floor(y);
        int column = (int)cellX & 255;
        int row = (int)cellY & 255;
        x -= cellX;
        y -= cellY;
        float u = x * x * x * ((x * ((x * 6) - 15)) + 10);
        float v = y * y * y * ((y * ((y * 6) - 15)) + 10);
        int left = s_order[column] + row;
        int right = s_order[column + 1] + row;
        float lower = Mix(Slope(s_order[left], x, y), Slope(s_order[right], x - 1, y), u);
        float upper = Mix(Slope(s_order[left + 1], x, y - 1), Slope(s_order[right + 1], x - 1, y - 1), u);
        return Mix(lower, upper, v);
    }

    /// <summary>Several layers, each half as strong and twice as fine as the one before.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public static float Layers(float x, float y, int count)
    {
        float sum = 0;
        float strength = 0.5f;
        for (int i = 0; i < count; i++)
        {
            sum += strength * At(x, y);
            x = (x * 2.03f) + 17.1f;
            y = (y * 2.03f) - 9.3f;
            strength *= 0.5f;
        }

        return sum;
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private static float Mix(float a, float b, float part) => a + ((b - a) * part);

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private static float Slope(int chance, float x, float y) => (chance & 7) switch
    {
        0 => x + y,
        1 => x - y,
        2 => -x + y,
        3 => -x - y,
        4 => 1.41f * x,
        5 => -1.41f * x,
        6 => 1.41f * y,
        _ => -1.41f * y,
    };

    private static byte[] Shuffle()
    {
        byte[] order = new byte[514];
        for (int i = 0; i < 256; i++)
        {
            order[i] = (byte)i;
        }

        new Random(7).Shuffle(order.AsSpan(0, 256));
        order.AsSpan(0, 256).CopyTo(order.AsSpan(256));
        order[512] = order[0];
        order[513] = order[1];
        return order;
    }
}
