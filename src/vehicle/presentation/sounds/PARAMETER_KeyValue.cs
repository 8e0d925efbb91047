using Tovan.Engine;

namespace Tovan.Vantorra.Car;

/// <summary>What an engine's sound calls one of its parameters.</summary>
[ContentRecord]
public struct PARAMETER_KeyValue
{
    public PARAMETER_Key Key;
    public string Name;
}

public enum PARAMETER_Key
{
    RPM,
}
