using System.Numerics;
using Tovan.Engine.Physics;

namespace Tovan.Vantorra.Car;

/// <summary>The body of a model.</summary>
public sealed class RigidbodyConfig
{
    /// <summary>Kilograms.</summary>
    public float Mass = 1500;

    /// <summary>Share of the speed lost per second.</summary>
    public float Drag;

    /// <summary>Share of the spin lost per second.</summary>
    public float AngularDrag = 0.05f;

    public bool AutomaticCenterOfMass;
    public CollisionDetection CollisionDetection;
    public Vector3 CenterOfMass;
}
