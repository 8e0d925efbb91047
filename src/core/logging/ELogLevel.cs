namespace Tovan.Core;

/// <summary>How grave a message is; the logger writes those at or above its own level.</summary>
public enum ELogLevel
{
    Debug = 0,
    Info = 1,
    Warn = 2,
    Error = 3,
    Exception = 4,
}
