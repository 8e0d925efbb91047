namespace Tovan.Engine.Picture;

/// <summary>How a surface meets what lies behind it.</summary>
public enum MaterialBlend
{
    /// <summary>Hides it.</summary>
    Solid,

    /// <summary>Lets it shine through; drawn from far to near after all that is solid.</summary>
    Clear,

    /// <summary>Adds light to it.</summary>
    Glow,

    /// <summary>Takes light from it: its colours are multiplied.</summary>
    Shade,
}
