namespace Tovan.Engine.Interface;

/// <summary>Four distances in canvas units, one for each side of a rectangle.</summary>
public readonly record struct Edges(float Left, float Top, float Right, float Bottom)
{
    public Edges(float all) : this(all, all, all, all)
    {
    }

    public float Across => Left + Right;

    public float Down => Top + Bottom;

    public bool IsZero => this == default;
}
