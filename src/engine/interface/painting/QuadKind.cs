namespace Tovan.Engine.Interface;

/// <summary>What the shader makes of a <see cref="Quad"/>; the numbers stand in the shader too.</summary>
internal enum QuadKind : byte
{
    Glyph = 0,
    Picture = 1,
    Box = 2,
    RoundPicture = 3,
    Triangle = 4,

    /// <summary>Its texture is bound for it alone. Layer 1: colours hold their alpha already; 2: the alpha means nothing.</summary>
    Texture = 5,
}
