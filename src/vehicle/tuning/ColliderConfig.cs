using System.Numerics;

namespace Tovan.Vantorra.Car;

/// <summary>Where the collision mesh sits on a car.</summary>
public sealed class ColliderConfig
{
    public Vector3 Position;
    public Vector3 Scale = Vector3.One;
}
