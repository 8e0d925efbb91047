namespace Tovan.Engine.Minimap;

/// <summary>Which way the upper edge of an icon points.</summary>
public enum IconTurn
{
    /// <summary>Always upright on the screen.</summary>
    None,

    /// <summary>Where its own object faces.</summary>
    Own,

    /// <summary>Where a given object faces.</summary>
    Given,
}
