namespace Tovan.Engine.Interface;

/// <summary>Where a text stands in its rectangle: one horizontal bit plus one vertical bit. Screens store the sums as numbers.</summary>
[Flags]
public enum TextAlignment
{
    Left = 1,
    Centre = 2,
    Right = 4,
    Justified = 8,
    Flush = 16,
    GeometryCentre = 32,
    Top = 256,
    Middle = 512,
    Bottom = 1024,
    TopLeft = Top | Left,
    TopCentre = Top | Centre,
    TopRight = Top | Right,
    MiddleLeft = Middle | Left,
    MiddleCentre = Middle | Centre,
    MiddleRight = Middle | Right,
    BottomLeft = Bottom | Left,
    BottomCentre = Bottom | Centre,
    BottomRight = Bottom | Right,
}
