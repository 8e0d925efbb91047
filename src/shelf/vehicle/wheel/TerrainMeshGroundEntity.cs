using System.Numerics;
using Tovan.Engine.Maths;
using Tovan.Engine.Picture;

namespace Tovan.Vantorra.Car;

/// <summary>Ground whose map is a picture: its red holds two 4-bit codes in each pixel.</summary>
public sealed class TerrainMeshGroundEntity : IGroundEntity
{
    /// <summary>Cells a metre along x and z.</summary>
    public Vector2 Scale = Vector2.One;

    public TerrainMeshGroundConfig Config = null!;
    public Texture DominantTexture = null!;

    private byte[]? _pixels;

    public override GroundConfig GetGroundConfig(Vector3 position)
    {
        // SPEED: the texture hands out a copy each time, and wheels ask in every step.
        _pixels ??= DominantTexture.ReadPixels();
        Vector3 from = position - Transform.Position;
        int x = MathEx.RoundToInt(Scale.X * from.X);
        int z = MathEx.RoundToInt(Scale.Y * from.Z);
        int column = Math.Clamp(x / 2, 0, DominantTexture.Width - 1);
        int row = Math.Clamp(z, 0, DominantTexture.Height - 1);
        return Config.Find(_pixels[((row * DominantTexture.Width) + column) * 4], (x & 1) != 0);
    }
}
