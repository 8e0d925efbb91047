namespace Tovan.Engine.Motion;

/// <summary>How long the way between two virtual cameras takes. Empty names stand for any camera.</summary>
[ContentRecord]
public sealed class CameraBlend
{
    public string From { get; set; } = "";

    public string To { get; set; } = "";

    public float Seconds { get; set; }
}
