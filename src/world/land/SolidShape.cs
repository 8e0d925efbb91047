namespace Tovan.Vantorra.World;

/// <summary>What a car feels of a thing.</summary>
public enum SolidShape
{
    None,

    /// <summary>The box around it.</summary>
    Box,

    /// <summary>An upright post in its middle.</summary>
    Trunk,

    /// <summary>The ball that fits into it.</summary>
    Ball,

    /// <summary>Its coarsest mesh, triangle by triangle.</summary>
    Mesh,
}
