using System.Numerics;

namespace Tovan.Engine.Picture;

/// <summary>One puff, spark or clod on its way through the world.</summary>
public struct Particle
{
    public Vector3 Position;
    public Vector3 Velocity;

    /// <summary>Seconds since it was born, and seconds it has in all.</summary>
    public float Age;

    public float Lifetime;

    /// <summary>Metres at birth.</summary>
    public float Size;

    public float Turn;

    /// <summary>0 to 1, its own for life.</summary>
    public float Chance;

    /// <summary>Height of the land where it was born.</summary>
    public float Ground;
}
