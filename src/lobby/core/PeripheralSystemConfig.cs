namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>What the hall begins with.</summary>
public static class PeripheralSystemConfig
{
    /// <summary>The waiting room for free roam.</summary>
    public const int DefaultGameMode = 100003;
}
