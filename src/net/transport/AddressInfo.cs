namespace Tovan.Network;

/// <summary>Where a socket server listens.</summary>
public sealed record AddressInfo
{
    public string host { get; init; } = "";

    public int port { get; init; }

    /// <summary>A second address for the same server; nobody turns to it yet.</summary>
    public string bakHost { get; init; } = "";

    public int bakPort { get; init; }
}
