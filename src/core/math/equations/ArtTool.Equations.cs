using System.Numerics;

namespace Tovan.Vantorra.Car;

public sealed partial class ArtTool
{
    /// <summary>Solves a x + b y + c = 0 together with d x + e y + f = 0; null when they have no single answer.</summary>
    public static Vector2? BinaryFirstOrderSystem(float a, float b, float c, float d, float e, float f)
    {
        if ((a * e - b * d).IsO() == 0)
        {
            return null;
        }

        double determinant = (double)a * e - (double)b * d;
        double x = ((double)b * f - (double)c * e) / determinant;
        double y = ((double)c * d - (double)a * f) / determinant;
        return new Vector2((float)x, (float)y);
    }

    /// <summary>The root of k x + b = 0, or null.</summary>
    public static double[]? LinearEquationInOneUnknown(double k, double b) => k == 0 ? null : [-b / k];

    /// <summary>The real roots of a x² + b x + c = 0, or null.</summary>
    public static double[]? QuadraticEquationWithOneUnknown(double a, double b, double c)
    {
        if (a == 0)
        {
            return LinearEquationInOneUnknown(b, c);
        }

        double discriminant = b * b - 4 * a * c;
        if (discriminant < 0)
        {
            return null;
        }

        if (discriminant == 0)
        {
            return [b * -0.5 / a];
        }

        double root = Math.Sqrt(discriminant);
        return [(-b - root) * 0.5 / a, (root - b) * 0.5 / a];
    }

    /// <summary>The real roots of a x³ + b x² + c x + d = 0, not sorted; null only when the equation is none of the third degree and has no root.</summary>
    public static double[]? CubicEquationWithOneVariable(double a, double b, double c, double d)
    {
        if (a == 0)
        {
            return QuadraticEquationWithOneUnknown(b, c, d);
        }

        // Without its square term the equation reads y³ + p y + q = 0 with x = y - shift.
        double shift = b / 3 / a;
        double p = (3 * a * c - b * b) / 3 / a / a;
        double q = (27 * a * a * d - 9 * a * b * c + 2 * b * b * b) / 27 / a / a / a;
        double delta = p * p * p / 27 + q * q * 0.25;
        Check01(ref delta);
        if (delta > 0)
        {
            double root = Math.Sqrt(delta);
            return [Math.Cbrt(-q / 2 + root) + Math.Cbrt(-q / 2 - root) - shift];
        }

        if (delta == 0)
        {
            double root = Math.Cbrt(-q / 2);
            return [2 * root - shift, -root - shift];
        }

        double radius = Math.Sqrt(p * p * p / -27);
        double angle = Math.Acos(Math.Clamp(-q / (2 * radius), -1, 1)) / 3;
        double reach = 2 * Math.Cbrt(radius);
        const double third = Math.Tau / 3;
        return [reach * Math.Cos(angle) - shift, reach * Math.Cos(angle + third) - shift, reach * Math.Cos(angle + 2 * third) - shift];
    }
}
