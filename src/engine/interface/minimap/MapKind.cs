namespace Tovan.Engine.Minimap;

/// <summary>The two maps of a match.</summary>
public enum MapKind
{
    /// <summary>The one around the car, always in view.</summary>
    Small,

    /// <summary>The whole world on one sheet; sizes on it are metres.</summary>
    Big,
}
