using System.Numerics;
using Tovan.Engine;

namespace Tovan.Vantorra.Car;

/// <summary>Beside a collider of the ground: tells what lies where.</summary>
public abstract class IGroundEntity : Component
{
    public abstract GroundConfig GetGroundConfig(Vector3 position);
}
