namespace Tovan.Vantorra.GamingPeripheralSystem;

public static class PeripheralSystemConfig
{
    /// <summary>The waiting room for free roam.</summary>
    public const int DefaultGameMode = 100003;
}
