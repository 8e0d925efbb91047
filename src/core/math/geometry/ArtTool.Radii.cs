using System.Numerics;

namespace Tovan.Vantorra.Car;

public sealed partial class ArtTool
{
    /// <summary>The foot of the perpendicular on the line through l1 and l2; absent when there is no line or the point lies on it.</summary>
    public static Vector3? PointToLineVertical(Vector3 center, Vector3 l1, Vector3 l2)
    {
        Vector3 line = l2 - l1;
        return IsZero(line) || Collineation(l1, l2, center) ? null : l1 + Vector3.Dot(center - l1, line) / line.LengthSquared() * line;
    }

    public static float VectorSquare(Vector4 vector) => vector.LengthSquared();

    /// <summary>The squared distance between two points of four components.</summary>
    public static float VectorSquare(Vector4 a, Vector4 b) => Vector4.DistanceSquared(a, b);

    /// <summary>The centre of a bend: as far from one end of each segment as from the other, and near both segments.</summary>
    public static (Vector3? Point, SpecificSymbol Symbol) UnknowHowToNamed(Vector3 p11, Vector3 p12, Vector3 p21, Vector3 p22)
    {
        Vector3 side1 = p11 - p12;
        Vector3 side2 = p21 - p22;
        Vector3 axis = Vector3.Cross(side1, side2).IsO();
        if (IsZero(axis))
        {
            return (null, IsZero(side1.IsO()) || IsZero(side2.IsO()) ? SpecificSymbol.KEpsilon : SpecificSymbol.Infinity);
        }

        // All from the first point on: kilometres from the world's origin, squares of positions would swallow the bend.
        Vector3 middle1 = side1 * -0.5f;
        Vector3 middle2 = (p21 - p11 + (p22 - p11)) * 0.5f;

        // Each segment has a plane through its middle, square to it. The centre lies on the line where the two planes meet.
        Vector3? onLine = PointOnBothPlanes(side1, -Vector3.Dot(side1, middle1), side2, -Vector3.Dot(side2, middle2), axis);
        if (onLine is not { } start)
        {
            return (null, SpecificSymbol.Infinity);
        }

        Vector3? foot1 = PointToLineVertical(middle1, start, start + axis);
        Vector3? foot2 = PointToLineVertical(middle2, start, start + axis);
        Vector3 point = (foot1, foot2) switch
        {
            ({ } a, { } b) => Between(a, Vector3.Distance(middle1, a), b, Vector3.Distance(middle2, b)),
            ({ }, null) => middle1,
            (null, { }) => middle2,
            _ => (middle1 + middle2) * 0.5f,
        };
        return (point + p11, SpecificSymbol.Default);

        static Vector3 Between(Vector3 a, float weightB, Vector3 b, float weightA) => a + weightA / (weightA + weightB) * (b - a);
    }

    /// <summary>Metres from the bend's centre to the nearer segment. 0 for a segment without length, the largest number for a straight path.</summary>
    public static float MinimumRadius(Vector3 p11, Vector3 p12, Vector3 p21, Vector3 p22)
    {
        (Vector3? point, SpecificSymbol symbol) = UnknowHowToNamed(p11, p12, p21, p22);
        return point is { } center
            ? MathF.Min(Vector3.Distance((p11 + p12) * 0.5f, center), Vector3.Distance((p21 + p22) * 0.5f, center))
            : RadiusWithoutCentre(symbol);
    }

    /// <summary>Metres from the bend's centre to the first end of the farther segment, otherwise as above.</summary>
    public static float MaximumRadius(Vector3 p11, Vector3 p12, Vector3 p21, Vector3 p22)
    {
        (Vector3? point, SpecificSymbol symbol) = UnknowHowToNamed(p11, p12, p21, p22);
        if (point is not { } center)
        {
            return RadiusWithoutCentre(symbol);
        }

        bool isSecondFarther = Vector3.Distance((p11 + p12) * 0.5f, center) < Vector3.Distance((p21 + p22) * 0.5f, center);
        return Vector3.Distance(isSecondFarther ? p21 : p11, center);
    }

    private static float RadiusWithoutCentre(SpecificSymbol symbol) => symbol == SpecificSymbol.KEpsilon ? 0 : float.MaxValue;

    /// <summary>Where the planes' common line crosses a coordinate plane that it does not run along.</summary>
    private static Vector3? PointOnBothPlanes(Vector3 normal1, float offset1, Vector3 normal2, float offset2, Vector3 axis)
    {
        if (axis.Y != 0)
        {
            return BinaryFirstOrderSystem(normal1.X, normal1.Z, offset1, normal2.X, normal2.Z, offset2) is { } xz ? new Vector3(xz.X, 0, xz.Y) : null;
        }

        if (axis.Z != 0)
        {
            return BinaryFirstOrderSystem(normal1.X, normal1.Y, offset1, normal2.X, normal2.Y, offset2) is { } xy ? new Vector3(xy, 0) : null;
        }

        return BinaryFirstOrderSystem(normal1.Y, normal1.Z, offset1, normal2.Y, normal2.Z, offset2) is { } yz ? new Vector3(0, yz.X, yz.Y) : null;
    }
}
