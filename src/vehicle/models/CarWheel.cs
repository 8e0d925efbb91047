using System.Numerics;
using Tovan.Engine.Picture;

namespace Tovan.Vantorra.Car.Models;

/// <summary>Where a wheel stands. Its mesh turns about x; the left one is the right one's mirror image.</summary>
public sealed record CarWheel(Vector3 Place, float Radius, bool Steers, Mesh Mesh);
