namespace Tovan.Vantorra.World;

/// <summary>What a car feels of a thing.</summary>
public enum SolidShape
{
    None,

    /// <summary>The box around it.</summary>
    Box,

    /// <summary>The box around its largest part: roofs, twigs and buckets that stand out of it give way.</summary>
    Core,

    /// <summary>A box around each of its larger parts.</summary>
    Parts,

    /// <summary>An upright post in its middle.</summary>
    Trunk,

    /// <summary>A post for each leg, and the box around what they carry.</summary>
    Legs,

    /// <summary>A skin drawn tight around it.</summary>
    Hull,

    /// <summary>All that one sees of it from close by, triangle by triangle.</summary>
    Mesh,
}
