using Tovan.Engine.Maths;
using Vector3 = System.Numerics.Vector3;

namespace Tovan.Vantorra.Tests;

/// <summary>A straight line to keep to, and how fast.</summary>
internal readonly record struct Course(Vector3 From, Vector3 To, float Kmh)
{
    /// <summary>Metres that a driver looks ahead.</summary>
    private const float Ahead = 35;

    public Vector3 AimFrom(Vector3 place)
    {
        Vector3 way = Vectors.Normalise(Vectors.Flat(To - From));
        return From + (way * (Vector3.Dot(place - From, way) + Ahead));
    }
}
