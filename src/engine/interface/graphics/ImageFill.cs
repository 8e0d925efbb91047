namespace Tovan.Engine.Interface;

/// <summary>How a picture that shows an amount is filled. The numbers stand in the shader too.</summary>
public enum ImageFill
{
    Whole = 0,
    LeftToRight = 1,
    RightToLeft = 2,
    BottomToTop = 3,
    TopToBottom = 4,
    Clockwise = 5,
    Anticlockwise = 6,
}
