using Tovan.Engine.Maths;

namespace Tovan.Vantorra.Car;

/// <summary>The small arithmetic that vehicle code chains onto its numbers.</summary>
public static class MathExtensions
{
    private const float SmallLimit = 1e-4f;

    /// <summary>Goes round within the range; both bounds belong to it.</summary>
    public static int Repeat(this int value, int minValue, int maxValue)
    {
        long count = (long)maxValue - minValue + 1;
        if (count <= 0 || (value >= minValue && value <= maxValue))
        {
            return value;
        }

        long above = ((long)value - minValue) % count;
        return (int)(minValue + (above < 0 ? above + count : above));
    }

    /// <summary>Goes round within the range; the upper bound is the lower one again.</summary>
    public static float Repeat(this float value, float minValue, float maxValue)
    {
        if (!(minValue < maxValue) || (value >= minValue && value < maxValue))
        {
            return value;
        }

        double length = (double)maxValue - minValue;
        double above = ((double)value - minValue) % length;
        float repeated = (float)(minValue + (above < 0 ? above + length : above));
        return repeated < maxValue ? repeated : minValue;
    }

    public static float Abs(this float value) => MathF.Abs(value);

    /// <summary>The smallest int has no counterpart and stays itself.</summary>
    public static int Abs(this int value) => value < 0 ? unchecked(-value) : value;

    public static float Clamp(this float value) => MathEx.Clamp01(value);

    /// <summary>The bounds may stand in any order: the lower one is tested first.</summary>
    public static float Clamp(this float value, float minValue, float maxValue) => value < minValue ? minValue : value > maxValue ? maxValue : value;

    public static int Clamp(this int value, int minValue, int maxValue) => Math.Clamp(value, minValue, maxValue);

    public static float AbsClamp(this float value) => value.Abs().Clamp();

    public static float AbsClamp(this float value, float minValue, float maxValue) => value.Abs().Clamp(minValue, maxValue);

    public static bool IsClamp(this float value) => value is >= 0 and <= 1;

    public static bool IsClamp(this float value, float minValue, float maxValue) => minValue <= value && value <= maxValue;

    public static bool IsClamp(this int value, int minValue, int maxValue) => minValue <= value && value <= maxValue;

    /// <summary>To the nearest whole number, halves to the even neighbour.</summary>
    public static int ToInt(this float value) => MathEx.RoundToInt(value);

    /// <summary>Packs -1..1 into one byte.</summary>
    public static byte ToByte01(this float value) => (byte)Math.Min(255, MathEx.ToInt(value.Clamp(-1, 1) * 128 + 128));

    /// <summary>Undoes <see cref="ToByte01"/>.</summary>
    public static float ToFloat01(this byte value) => (value - 128) * 0.0078125f;

    /// <summary>0 within the accuracy, otherwise 1 or -1.</summary>
    public static int Sgn(this float value, float accuracy = SmallLimit) => MathF.Abs(value) < accuracy ? 0 : value >= 0 ? 1 : -1;

    public static int Sgn(this int value) => Math.Sign(value);

    /// <summary>What is no number counts as negative.</summary>
    public static int Sgn(this double value) => value == 0 ? 0 : value > 0 ? 1 : -1;

    /// <summary>1 or -1; within the accuracy 1.</summary>
    public static int SgnNo0(this float value, float accuracy = SmallLimit) => value.Sgn(accuracy) < 0 ? -1 : 1;

    public static int SgnNo0(this int value) => value < 0 ? -1 : 1;

    public static int SgnNo0(this double value) => value.Sgn() < 0 ? -1 : 1;

    public static float Sqrt(this float value) => MathF.Sqrt(value);

    /// <summary>0 for what is smaller than the limit either way.</summary>
    public static float IsO(this float value, float errorLimit = SmallLimit) => MathF.Abs(value) < MathF.Abs(errorLimit) ? 0 : value;

    public static float Sin(this float rad) => MathF.Sin(rad);

    public static float Cos(this float rad) => MathF.Cos(rad);

    public static float Tan(this float rad) => MathF.Tan(rad);

    public static float SinD(this float deg) => MathF.Sin(deg.ToRad());

    public static float CosD(this float deg) => MathF.Cos(deg.ToRad());

    public static float TanD(this float deg) => MathF.Tan(deg.ToRad());

    public static float ASin(this float sin) => MathF.Asin(sin);

    public static float ACos(this float cos) => MathF.Acos(cos);

    public static float ATan(this float tan) => MathF.Atan(tan);

    public static float ASinD(this float sin) => MathF.Asin(sin).ToDeg();

    public static float ACosD(this float cos) => MathF.Acos(cos).ToDeg();

    public static float ATanD(this float tan) => MathF.Atan(tan).ToDeg();

    /// <summary>Radians. 0, not a right angle, where x is next to nothing: the car's tuning counts on it.</summary>
    public static float ATan2(this float y, float x) => MathF.Abs(x) < SmallLimit ? 0 : MathF.Atan2(y, x);

    /// <summary>Degrees, otherwise as <see cref="ATan2"/>.</summary>
    public static float ATan2D(this float y, float x) => y.ATan2(x).ToDeg();

    public static float ToRad(this float deg) => deg * ConfigConst.RADIAN;

    public static float ToDeg(this float rad) => rad * ConfigConst.ANGLE;
}
