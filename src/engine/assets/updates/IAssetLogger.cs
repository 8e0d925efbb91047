namespace Tovan.Engine;

/// <summary>Hears what happens while a package is brought up to date.</summary>
public interface IAssetLogger
{
    void Log(string message);

    void Warning(string message);

    void Error(string message);

    void Exception(Exception exception);
}
