namespace Tovan.Engine.Picture;

/// <summary>How a camera wants its picture finished; copied as a whole to save and restore it.</summary>
[ContentRecord]
public sealed class CameraOptions
{
    /// <summary>0 none, 1 fast, 2 careful, 3 over several frames.</summary>
    public int AntiAliasing { get; set; }

    public int AntiAliasingQuality { get; set; }

    /// <summary>0 to 4, for edges smoothed over several frames. Kept for the settings screen: this renderer takes several looks at once instead.</summary>
    public byte TemporalQuality { get; set; }

    /// <summary>0 to 1, how much is sharpened again afterwards; kept like the quality above.</summary>
    public float TemporalSharpness { get; set; }

    public bool NeedsDepthTexture { get; set; }

    /// <summary>Off: the full-screen features of the scene are left out.</summary>
    public bool HasFeatures { get; set; } = true;

    public CameraOptions Copy() => (CameraOptions)MemberwiseClone();
}
