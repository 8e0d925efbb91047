using System.Numerics;

namespace Tovan.Vantorra.Car;

public sealed partial class ArtTool
{
    public static float VectorDotProduct(Vector3 a, Vector3 b) => Vector3.Dot(a, b);

    public static Vector3 VectorCrossProduct(Vector3 a, Vector3 b) => Vector3.Cross(a, b);

    public static float VectorCrossProduct(Vector2 a, Vector2 b) => a.X * b.Y - b.X * a.Y;

    public static Vector3 VectorMultiplicationOfTerms(Vector3 a, Vector3 b) => a * b;

    public static Vector3 VectorDividerOfTerms(Vector3 a, Vector3 b) => a / b;

    /// <summary>Whether two vectors lie in one line, the same way or opposite. A zero vector lies in line with anything.</summary>
    public static bool Collineation(Vector3 a, Vector3 b, float errorLimit) => Collineation(a, b, out _, out _, errorLimit);

    /// <summary>As above, with the lengths of both.</summary>
    public static bool Collineation(Vector3 a, Vector3 b, out float aLength, out float bLength, float errorLimit)
    {
        // In line when the triangle of the two and their difference is flat: one side as long as the others together.
        aLength = a.Length();
        bLength = b.Length();
        float third = (a - b).Length();
        return (aLength + bLength - third).IsO(errorLimit) <= 0
            || (aLength + third - bLength).IsO(errorLimit) <= 0
            || (bLength + third - aLength).IsO(errorLimit) <= 0;
    }

    public static bool Collineation(Vector3 p1, Vector3 p2, Vector3 p3) => Collineation(p1 - p2, p1 - p3, 0.001f);

    /// <summary>Where a line meets a plane.</summary>
    public static Vector3? PlanToLinePoint(Vector3 linePoint, Vector3 lineDirection, Vector3 planPoint, Vector3 planNormal) =>
        PlanToLinePoint_NoNull(linePoint, lineDirection, planPoint, planNormal);

    /// <summary>Where a line meets a plane. Along a parallel line the point only moves by its distance from the plane.</summary>
    public static Vector3 PlanToLinePoint_NoNull(Vector3 linePoint, Vector3 lineDirection, Vector3 planPoint, Vector3 planNormal)
    {
        float approach = Vector3.Dot(planNormal, lineDirection);
        return linePoint + lineDirection * (Vector3.Dot(planNormal, planPoint - linePoint) / (approach == 0 ? 1 : approach));
    }

    /// <summary>The foot of the perpendicular from a point onto a plane.</summary>
    public static Vector3 PointProjectionToPlan(Vector3 point, Vector3 planPoint, Vector3 planNormal) =>
        PlanToLinePoint_NoNull(point, planNormal, planPoint, planNormal);

    /// <summary>Where a1 x + b1 y + c1 = 0 meets a2 x + b2 y + c2 = 0; absent for parallel lines.</summary>
    public static Vector2? TwoLinesIntersection(float a1, float b1, float c1, float a2, float b2, float c2)
    {
        if ((a1 == 0 && a2 == 0) || (b1 == 0 && b2 == 0) || (a1 == 0 && b1 == 0) || (a2 == 0 && b2 == 0))
        {
            return null;
        }

        if (a2 == 0 || b2 == 0)
        {
            // A level or upright line comes first.
            (a1, b1, c1, a2, b2, c2) = (a2, b2, c2, a1, b1, c1);
        }

        if (a1 == 0)
        {
            float y = -c1 / b1;
            return new Vector2(-(b2 * y + c2) / a2, y);
        }

        if (b1 == 0)
        {
            float x = -c1 / a1;
            return new Vector2(x, -(a2 * x + c2) / b2);
        }

        float slope1 = -a1 / b1;
        float slope2 = -a2 / b2;
        if (slope1 == slope2)
        {
            return null;
        }

        float height1 = -c1 / b1;
        float height2 = -c2 / b2;
        return new Vector2(height2 - height1, slope1 * height2 - height1 * slope2) / (slope1 - slope2);
    }

    /// <summary>Each vector holds a, b and c of its line.</summary>
    public static Vector2? TwoLinesIntersection(Vector3 line1, Vector3 line2) =>
        TwoLinesIntersection(line1.X, line1.Y, line1.Z, line2.X, line2.Y, line2.Z);

    public static void ExchangeTwoNum(ref float a, ref float b) => (a, b) = (b, a);

    public static void ExchangeTwoNum(ref int a, ref int b) => (a, b) = (b, a);
}
