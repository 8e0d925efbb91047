namespace Tovan.Vantorra.LogicDefines.Consts;

/// <summary>What a finished match hands back to the lobby.</summary>
public static class GameToHallParamKey
{
    public const string GameMode = nameof(GameMode);
    public const string Rid = nameof(Rid);
    public const string MapId = nameof(MapId);
    public const string GameId = nameof(GameId);
    public const string ModeType = nameof(ModeType);

    /// <summary>What the player has to know, in his language.</summary>
    public const string Notice = nameof(Notice);
}
