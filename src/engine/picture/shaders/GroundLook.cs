namespace Tovan.Engine.Picture;

/// <summary>What the ground's shader has to work out for a patch: the less, the better for processors that draw.</summary>
public enum GroundLook
{
    /// <summary>Grit, but none of the scrub that stands in for far plants.</summary>
    Near,

    /// <summary>As near, with the sand's grains.</summary>
    Close,

    /// <summary>Scrub, but nothing that is too fine to be seen.</summary>
    Far,

    /// <summary>The colours are painted already.</summary>
    Painted,

    /// <summary>They are being painted.</summary>
    Painting,
}
