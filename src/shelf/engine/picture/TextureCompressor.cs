using Tovan.Engine.Picture;

namespace ASTCEncoder;

/// <summary>Packs the two pictures of a surface, its colours with their smoothness and its normals, whose alpha both count.</summary>
public sealed class TextureCompressor(Texture albedo, Texture normal)
{
    public Texture RgbsTexture { get; } = albedo;

    public Texture NohTexture { get; } = normal;

    /// <returns>False when one of them stayed as it was, because the card cannot read such blocks.</returns>
    public bool Compress() => RgbsTexture.Compress(hasAlpha: true) & NohTexture.Compress(hasAlpha: true);
}
