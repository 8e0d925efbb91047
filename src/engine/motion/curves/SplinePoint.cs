using System.Numerics;
using System.Runtime.InteropServices;

namespace Tovan.Engine.Motion;

/// <summary>A place on a <see cref="Spline"/>.</summary>
/// <param name="Segment">Counts the pieces between two knots from 0.</param>
/// <param name="Tangent">The way on, of length 1.</param>
/// <param name="Up">As upright as the tangent lets it be.</param>
[StructLayout(LayoutKind.Auto)]
public readonly record struct SplinePoint(int Segment, Vector3 Position, Vector3 Tangent, Vector3 Up);
