using System.Numerics;
using Tovan.Engine.Maths;

namespace Tovan.Vantorra.Car;

/// <summary>The geometry of cars and their cameras: pure functions, degrees unless a name says radians.</summary>
/// <remarks>Points that do not span what is asked for give an absent result, no turn at all or the unchanged input, never an error.</remarks>
public sealed partial class ArtTool
{
    /// <summary>Shorter vectors, by their squared length, count as zero.</summary>
    private const float ZeroLengthSquared = 9.9999994e-11f;

    private static bool IsZero(Vector3 vector) => vector.LengthSquared() < ZeroLengthSquared;

    private static bool IsZero(Vector2 vector) => vector.LengthSquared() < ZeroLengthSquared;

    private static float Angle(Vector3 from, Vector3 to) => Vectors.Angle(from, to);
}
