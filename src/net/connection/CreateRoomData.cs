namespace Tovan.Vantorra.Network;

/// <summary>What a player chooses for a room of his own.</summary>
public sealed record CreateRoomData
{
    public int GameMode { get; set; }

    public string Name { get; set; } = "";

    public string Password { get; set; } = "";

    /// <summary>Places in the room.</summary>
    public int Count { get; set; }

    /// <summary>Fills the match with computer-driven players.</summary>
    public bool AddAI { get; set; }

    public int TeamPlayerCount { get; set; }

    public int MapId { get; set; }

    /// <summary>Spawn area from 1; 0 leaves the choice open.</summary>
    public int POIConfig { get; set; }
}
