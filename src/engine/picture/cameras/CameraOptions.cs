namespace Tovan.Engine.Picture;

/// <summary>How a camera wants its picture finished; copied as a whole to save and restore it.</summary>
[ContentRecord]
public sealed class CameraOptions
{
    /// <summary>0 none, 1 fast, 2 careful, 3 over several frames.</summary>
    public int AntiAliasing { get; set; }

    public int AntiAliasingQuality { get; set; }

    public bool NeedsDepthTexture { get; set; }

    /// <summary>Off: the full-screen features of the scene are left out.</summary>
    public bool HasFeatures { get; set; } = true;

    public CameraOptions Copy() => (CameraOptions)MemberwiseClone();
}
