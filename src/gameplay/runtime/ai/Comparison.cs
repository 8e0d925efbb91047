namespace Tovan.Vantorra.GamePlay.AI;

/// <summary>How a condition compares.</summary>
public enum Comparison
{
    EqualTo = 0,
    GreaterThan = 1,
    LessThan = 2,
    GreaterOrEqualTo = 3,
    LessOrEqualTo = 4,
}

internal static class ComparisonExtensions
{
    public static bool Holds(this Comparison comparison, float value, float bound) => comparison switch
    {
        Comparison.EqualTo => value == bound,
        Comparison.GreaterThan => value > bound,
        Comparison.GreaterOrEqualTo => value >= bound,
        Comparison.LessOrEqualTo => value <= bound,
        _ => value < bound,
    };
}
