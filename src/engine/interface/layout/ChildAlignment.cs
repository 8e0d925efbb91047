namespace Tovan.Engine.Interface;

/// <summary>Where the children of a layout group gather when room is left.</summary>
public enum ChildAlignment
{
    UpperLeft,
    UpperCentre,
    UpperRight,
    MiddleLeft,
    MiddleCentre,
    MiddleRight,
    LowerLeft,
    LowerCentre,
    LowerRight,
}
