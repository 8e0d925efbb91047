using System.Numerics;

namespace Tovan.Vantorra.Car;

/// <summary>A place on a driver's way.</summary>
/// <param name="Direction">Level and of length 1; zero at the end of the way.</param>
public readonly record struct RoutePoint(Vector3 Position, Vector3 Direction);
