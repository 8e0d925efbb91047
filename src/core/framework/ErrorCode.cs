namespace Tovan.Core;

/// <summary>The codes of the core's own failures.</summary>
public static class ErrorCode
{
    public const int ErrorUnknown = 0;
    public const int ErrorModuleSameInterfaceExists = 100;
}
