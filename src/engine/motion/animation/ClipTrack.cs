namespace Tovan.Engine.Motion;

/// <summary>One property of one node over the time of a clip.</summary>
[ContentRecord]
public sealed class ClipTrack
{
    /// <summary>Path of the node below the animator; empty for the animator's own.</summary>
    public string Node { get; set; } = "";

    public ClipProperty Property { get; set; }

    public Curve Curve { get; set; } = new();
}
