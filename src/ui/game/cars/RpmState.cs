namespace Tovan.Vantorra.TovanUIExtend;

/// <summary>How close an engine is to its limit.</summary>
public enum RpmState
{
    Low = 0,
    Medium = 1,
    High = 2,
}
