namespace Tovan.Engine.Interface;

/// <summary>How a text's letters are drawn.</summary>
[Flags]
public enum FontStyle
{
    Regular = 0,
    Bold = 1,
    Slanted = 2,
    BoldSlanted = 3,
}
