namespace QaviFramework;

/// <summary>The kinds of numbers that texts are read as.</summary>
public enum NumericType
{
    /// <summary>No number at all.</summary>
    NaN = 0,
    Byte = 1,
    SByte = 2,
    Int16 = 3,
    Int32 = 4,
    Int64 = 5,
    UInt16 = 6,
    UInt32 = 7,
    UInt64 = 8,
    Float = 9,
    Double = 10,
    Decimal = 11,
}
