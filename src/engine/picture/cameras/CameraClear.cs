namespace Tovan.Engine.Picture;

/// <summary>What a camera does to its picture before it draws.</summary>
public enum CameraClear
{
    Sky,

    /// <summary>Its background colour, alpha included.</summary>
    Colour,

    /// <summary>Keeps the colours, forgets the depth: for cameras that draw on top of others.</summary>
    Depth,

    Nothing,
}
