using System.Numerics;

namespace Tovan.Vantorra.Car;

/// <summary>One point of a hit that waits to leave its mark.</summary>
/// <param name="DamageForce">In the world; never away from the car's middle.</param>
/// <param name="MassFactor">Below 1 when something much lighter was hit.</param>
/// <param name="DamageMultiplier">1 shared out among the points of the hit.</param>
public readonly record struct DamageData(Vector3 DamagePoint, Vector3 DamageForce, Vector3 SurfaceNormal, float MassFactor, float DamageMultiplier);
