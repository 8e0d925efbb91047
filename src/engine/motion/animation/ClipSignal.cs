namespace Tovan.Engine.Motion;

/// <summary>A moment of a clip that game code hears of.</summary>
[ContentRecord]
public sealed class ClipSignal
{
    /// <summary>Seconds from the start of the clip.</summary>
    public float At { get; set; }

    /// <summary>The method without arguments that is called on the components beside the animator.</summary>
    public string Call { get; set; } = "";
}
