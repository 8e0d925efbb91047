using System.Numerics;

namespace Tovan.Vantorra.Car;

/// <summary>Nothing that breaks slows a computer driver.</summary>
public sealed class AICarEnvironmentInteractive : CarEnvironmentInteractive
{
    public override void SetEnvIVelocity(Vector3 v)
    {
    }
}
