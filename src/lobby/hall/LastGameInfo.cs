using Tovan.Vantorra.LogicDefines.Enums;

namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>The match that the player has just left.</summary>
public sealed class LastGameInfo
{
    public GameMode GameMode;
    public int Rid;
    public string GameId = "";
    public int MapId;

    /// <summary>It ended for him without a result, such as when its server was gone.</summary>
    public bool IsLost;
}
