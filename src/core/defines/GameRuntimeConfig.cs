namespace Tovan.Vantorra.LogicDefines;

/// <summary>What developers switch while the game runs.</summary>
public static class GameRuntimeConfig
{
    public static bool EnableDebug { get; set; }
}
