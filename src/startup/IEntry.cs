namespace Tovan.Vantorra.Entry;

/// <summary>The way from started modules to a running game.</summary>
public interface IEntry
{
    /// <summary>Returns at once; the loading screen shows how far it is.</summary>
    void EnterGame();

    bool IsDebugMode();
}
