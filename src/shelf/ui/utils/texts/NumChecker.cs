namespace QaviFramework;

/// <summary>Keeps numbers within their bounds.</summary>
public static class NumChecker
{
    /// <summary>True when the value was inside; otherwise it is set to the bound.</summary>
    public static bool CheckRange(ref float value, float min, float max)
    {
        float inside = GetRange(value, min, max);
        bool wasInside = inside == value || float.IsNaN(value);
        value = inside;
        return wasInside;
    }

    public static float GetRange(float value, float min, float max) => value < min ? min : value > max ? max : value;
}
