namespace Tovan.Vantorra.TovanUIExtend;

/// <summary>The corner of a bubble that sits on its anchor.</summary>
public enum ELayout
{
    TopLeft = 0,
    TopRight = 1,
    BottomLeft = 2,
    BottomRight = 3,
}
