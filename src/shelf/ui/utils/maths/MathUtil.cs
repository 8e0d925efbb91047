namespace QaviFramework;

/// <summary>Bounds and distances, and functions whose results have three decimals: all that stored values of screens have.</summary>
public static class MathUtil
{
    /// <summary>Three decimals as well.</summary>
    public const double PI = 3.141;

    public const double PI2 = 2 * PI;

    /// <summary>Radians to degrees.</summary>
    public const double R2A = 180 / PI;

    /// <summary>Degrees to radians.</summary>
    public const double A2R = 0.01745;

    public static readonly double Sqrt2 = Math.Sqrt(2);

    /// <summary>Cuts after the third decimal.</summary>
    public static double PrecisionIntercept(double input) => (int)(input * 1000) / 1000.0;

    public static double Sqrt(double d) => PrecisionIntercept(Math.Sqrt(d));

    public static double Floor(double d) => PrecisionIntercept(Math.Floor(d));

    public static double Ceiling(double d) => PrecisionIntercept(Math.Ceiling(d));

    public static double Sin(double a) => PrecisionIntercept(Math.Sin(a));

    public static double Cos(double d) => PrecisionIntercept(Math.Cos(d));

    public static double Atan2(double y, double x) => PrecisionIntercept(Math.Atan2(y, x));

    public static double Pow(double x, double y) => PrecisionIntercept(Math.Pow(x, y));

    public static float Distance(float ax, float ay, float bx, float by) => (float)Sqrt(DistanceNoSqrt(ax, ay, bx, by));

    public static double DistanceTo(double ax, double ay, double bx, double by) => Sqrt(((ax - bx) * (ax - bx)) + ((ay - by) * (ay - by)));

    /// <summary>Whole units.</summary>
    public static int DistanceTo(int ax, int ay, int bx, int by) => (int)Math.Sqrt(((ax - bx) * (ax - bx)) + ((ay - by) * (ay - by)));

    public static float DistanceNoSqrt(float ax, float ay, float bx, float by) => ((ax - bx) * (ax - bx)) + ((ay - by) * (ay - by));

    /// <summary>The place of a cell in a list of rows.</summary>
    public static int CalcuIndexByXY(int x, int y, int width) => x + (y * width);

    /// <summary>What stands behind the point.</summary>
    public static float Fract(float x) => x - (int)Floor(x);

    public static bool IsRange(int value, int min, int max) => min <= value && value <= max;

    /// <summary>True when the value lay outside and was brought in.</summary>
    public static bool Range(ref float value, float min, float max) => Bring(ref value, min, max);

    public static bool Range(ref int value, int min, int max) => Bring(ref value, min, max);

    public static bool Range(ref double value, double min, double max) => Bring(ref value, min, max);

    /// <summary>Of two bounds in the wrong order the lower one counts.</summary>
    public static int FixedByRange(int value, int min, int max) => value < min ? min : value > max ? max : value;

    public static float FixedByRange(float value, float min, float max) => value < min ? min : value > max ? max : value;

    /// <summary>Mind the order: the upper bound comes first.</summary>
    public static float Clamp(float value, float max, float min) => Math.Min(Math.Max(value, min), max);

    /// <summary>Mind the order: the upper bound comes first.</summary>
    public static int Clamp(int value, int max, int min) => Math.Min(Math.Max(value, min), max);

    private static bool Bring<T>(ref T value, T min, T max)
        where T : IComparable<T>
    {
        if (value.CompareTo(min) < 0)
        {
            value = min;
            return true;
        }

        if (value.CompareTo(max) > 0)
        {
            value = max;
            return true;
        }

        return false;
    }
}
