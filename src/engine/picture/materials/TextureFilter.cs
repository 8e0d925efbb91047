namespace Tovan.Engine.Picture;

/// <summary>How a texture is read between its pixels.</summary>
public enum TextureFilter
{
    Smooth,

    /// <summary>With smaller copies for the distance.</summary>
    SmoothFar,

    Hard,
}
