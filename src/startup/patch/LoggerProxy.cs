using Tovan.Core;
using Tovan.Engine;

namespace Tovan.Vantorra.Patch;

/// <summary>Hands the asset system's faults to the game's log and drops the rest.</summary>
public sealed class LoggerProxy(Logger logger) : IAssetLogger
{
    public void Log(string message)
    {
    }

    public void Warning(string message)
    {
    }

    public void Error(string message) => logger.Error(message);

    public void Exception(Exception exception) => logger.Exception(exception.ToString());
}
