namespace Tovan.Core;

/// <summary>A message with its level.</summary>
public record struct LogInfo(ELogLevel Level, string Message);
