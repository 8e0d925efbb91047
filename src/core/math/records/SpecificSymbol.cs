namespace Tovan.Vantorra.Car;

/// <summary>What became of a geometric question: found, or why there is no answer.</summary>
public enum SpecificSymbol
{
    Default = 0,
    None = 1,
    Nil = 2,
    Normal = 3,
    Unit = 4,
    Identity = 5,
    Minimum = 6,
    Maximum = 7,

    /// <summary>A segment has no length.</summary>
    KEpsilon = 8,

    /// <summary>Parallel segments meet nowhere.</summary>
    Infinity = 9,
    Subnormal = 10,
    Limit = 11,
    Inv = 12,
    Negative = 13,
    Positive = 14,
    Finite = 15,
    NaN = 16,
}
