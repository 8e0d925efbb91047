using System.Numerics;

namespace Tovan.Vantorra.Tests;

/// <summary>The old runway: more than a kilometre straight on, and level.</summary>
internal static class Runway
{
    public static readonly Vector3 From = new(-2860, 0, -620);
    public static readonly Vector3 To = new(-1600, 0, -641);
}
