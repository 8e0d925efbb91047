using Tovan.Engine;
using Tovan.Engine.Picture;

namespace Tovan.Vantorra.Car;

/// <summary>What flies when a car hits something of these layers, this hard.</summary>
[ContentRecord]
public struct CollissionParticles
{
    public ParticleEmitter? Particles;

    /// <summary>A bit for each layer.</summary>
    public int CollisionLayer;

    /// <summary>m/s.</summary>
    public float MinMagnitudeCollision;

    /// <summary>m/s; from here on the next entry counts.</summary>
    public float MaxMagnitudeCollision;
}
