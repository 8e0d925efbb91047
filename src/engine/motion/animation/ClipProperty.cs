namespace Tovan.Engine.Motion;

/// <summary>What a clip can move on a node.</summary>
public enum ClipProperty
{
    /// <summary>0 to 1, of an interface element with all below it.</summary>
    Alpha,

    /// <summary>Times the size it was laid out in.</summary>
    Scale,

    /// <summary>Away from where it was laid out, in units of its parent.</summary>
    OffsetX,
    OffsetY,
    OffsetZ,

    /// <summary>Degrees about its own z axis: on a screen, against the clock.</summary>
    Turn,
}
