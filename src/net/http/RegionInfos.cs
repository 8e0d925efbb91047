using Tovan.Engine;

namespace Tovan.Network.Configs;

/// <summary>The regions in which the game can be played, each with its servers.</summary>
public sealed class RegionInfos : DataAsset
{
    public RegionInfo[] Infos { get; set; } = [];
}

/// <summary>One region: the development builds of the game use other servers there than those of the players.</summary>
public sealed record RegionInfo
{
    public string Name { get; init; } = "";

    public ServerLocation ServerLocation { get; init; }

    /// <summary>What its set of addresses is called.</summary>
    public string AddrName { get; init; } = "";

    /// <summary>What the application properties call it.</summary>
    public string Code { get; init; } = "";

    /// <summary>Where the paths of the HTTP API are appended.</summary>
    public string DevAddress { get; init; } = "";

    public string ReleaseAddress { get; init; } = "";

    /// <summary>The lobby, where the sign-in names no other.</summary>
    public AddressInfo DevGameServer { get; init; } = new();

    public AddressInfo ReleaseGameServer { get; init; } = new();

    /// <summary>Where the game's content can be downloaded.</summary>
    public string CDNAddress { get; init; } = "";

    public string BackupCDNAddress { get; init; } = "";

    public string AdminAddress { get; init; } = "";

    /// <summary>What players there can choose from.</summary>
    public Languages[] SupportLangs { get; init; } = [];
}
