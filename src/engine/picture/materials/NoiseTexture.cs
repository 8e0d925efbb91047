namespace Tovan.Engine.Picture;

/// <summary>Four different soft noises in the colours of one picture that repeats without a seam; every surface lives from it.</summary>
internal static class NoiseTexture
{
    private const int Side = 256;

    private static readonly Texture s_texture = new(Side, Side, Paint()) { Name = "Noise", Filter = TextureFilter.SmoothFar, Repeats = true };

    public static uint Handle => s_texture.Handle;

    private static byte[] Paint()
    {
        byte[] pixels = new byte[Side * Side * 4];
        for (int i = 0; i < pixels.Length; i++)
        {
            float value = Layers((float)(i / 4 % Side) / Side, (float)(i / 4 / Side) / Side, i % 4);
            pixels[i] = (byte)Math.Clamp((((value / 0.97f) - 0.5f) * 1.5f * 255) + 127, 0, 255);
        }

        return pixels;
    }

    private static float Layers(float x, float y, int channel)
    {
        float sum = 0;
        float strength = 0.5f;
        int cells = 4;
        for (int layer = 0; layer < 5; layer++)
        {
            sum += strength * Soft(x * cells, y * cells, cells, (channel * 1274126177) + (layer * 912871));
            strength *= 0.5f;
            cells *= 2;
        }

        return sum;
    }

    private static float Soft(float x, float y, int cells, int seed)
    {
        int column = (int)x;
        int row = (int)y;
        float u = Ease(x - column);
        float v = Ease(y - row);
        float lower = Chance(column, row, cells, seed) + ((Chance(column + 1, row, cells, seed) - Chance(column, row, cells, seed)) * u);
        float upper = Chance(column, row + 1, cells, seed) + ((Chance(column + 1, row + 1, cells, seed) - Chance(column, row + 1, cells, seed)) * u);
        return lower + ((upper - lower) * v);
    }

    private static float Ease(float part) => part * part * (3 - (2 * part));

    private static float Chance(int column, int row, int cells, int seed)
    {
        uint mixed = unchecked((uint)((column % cells * 374761393) + (row % cells * 668265263) + seed));
        mixed = unchecked((mixed ^ (mixed >> 13)) * 1274126177);
        return ((mixed ^ (mixed >> 16)) & 0xFFFF) / 65535f;
    }
}
