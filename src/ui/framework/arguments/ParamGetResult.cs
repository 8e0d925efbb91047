namespace QaviFramework;

/// <summary>What came of reading an argument out of a bag.</summary>
public enum ParamGetResult
{
    Success = 0,
    DataIsNull = 1,
    IndexIsLess = 2,
    IndexIsOut = 3,
    ParseErr = 4,
}
