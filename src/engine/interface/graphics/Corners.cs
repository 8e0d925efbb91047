namespace Tovan.Engine.Interface;

/// <summary>How round each corner of a rectangle is, canvas units; a negative value makes it as round as the side allows.</summary>
public readonly record struct Corners(float UpperLeft, float UpperRight, float LowerRight, float LowerLeft)
{
    public Corners(float all) : this(all, all, all, all)
    {
    }

    public bool IsSharp => this == default;
}
