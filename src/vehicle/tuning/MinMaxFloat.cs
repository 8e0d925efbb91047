using Tovan.Engine;
using Tovan.Engine.Maths;

namespace Tovan.Vantorra.Car;

/// <summary>A range that holds 0, the untuned value.</summary>
[ContentRecord]
public sealed class MinMaxFloat
{
    public float min;
    public float max;

    public MinMaxFloat()
    {
    }

    public MinMaxFloat(float min, float max) => (this.min, this.max) = (min, max);

    /// <summary>False, with the reason, for a lower end above the untuned value.</summary>
    public static bool CheckMinValue(float value, out string errMsg)
    {
        errMsg = "最小值不能大于0";
        return value <= 0;
    }

    public static bool CheckMaxValue(float value, out string errMsg)
    {
        errMsg = "最大值不能小于0";
        return value >= 0;
    }

    /// <summary>What is no number counts as untuned.</summary>
    public float Clamp(float value) => float.IsNaN(value) ? Clamp(0) : value < min ? min : value > max ? max : value;

    public float Lerp(float t) => min + (t.Clamp() * (max - min));

    /// <summary>0 to 1.</summary>
    public float InverseLerp(float value) => MathEx.InverseLerp(min, max, value);

    public void CopyFrom(MinMaxFloat source) => (min, max) = (source.min, source.max);
}
