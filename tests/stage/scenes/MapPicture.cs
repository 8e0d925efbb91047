using System.Numerics;
using Tovan.Engine.Maths;
using Tovan.Engine.Picture;
using Tovan.Engine.Terrain;

namespace Tovan.Stage.Scenes;

/// <summary>Draws a land as a map: sand by its height, lit from the north-west, with its roads.</summary>
internal static class MapPicture
{
    private static readonly Colour s_low = Colour.Parse("#B98A5A");
    private static readonly Colour s_high = Colour.Parse("#EBCB97");
    private static readonly Colour s_road = Colour.Parse("#FFF4DC");
    private static readonly Colour s_verge = Colour.Parse("#7A5638");
    private static readonly Vector3 s_toLight = Vector3.Normalize(new Vector3(-1, 1.1f, 1));

    /// <param name="side">Metres from edge to edge; the middle is the world's origin.</param>
    /// <param name="pixels">Pixels from edge to edge.</param>
    public static Texture Draw(Land land, float side, int pixels)
    {
        byte[] rgba = new byte[pixels * pixels * 4];
        float metres = side / pixels;

        // Roads would vanish at their true width.
        float roadHalf = Math.Max(land.RoadHalfWidth, metres * 1.1f);
        Parallel.For(0, pixels, row =>
        {
            for (int column = 0; column < pixels; column++)
            {
                float x = ((column + 0.5f) * metres) - (side / 2);
                float z = (side / 2) - ((row + 0.5f) * metres);
                Vector3 normal = land.NormalAt(x, z, metres);
                float light = 0.62f + (0.5f * Math.Max(0, Vector3.Dot(normal, s_toLight)));
                Colour sand = Colour.Lerp(s_low, s_high, MathEx.Clamp01((land.HeightAt(x, z) + 10) / 70));
                Colour colour = new(sand.R * light, sand.G * light, sand.B * light);
                float toRoad = land.Roads.Nearest(x, z).Distance;
                colour = Colour.Lerp(colour, s_verge, MathEx.Clamp01(((roadHalf * 1.8f) - toRoad) / metres));
                colour = Colour.Lerp(colour, s_road, MathEx.Clamp01((roadHalf - toRoad) / metres));
                BitConverter.TryWriteBytes(rgba.AsSpan(((row * pixels) + column) * 4), colour.ToBytes());
            }
        });
        return new Texture(pixels, pixels, rgba) { Name = "Map" };
    }
}
