using Tovan.LocalServer;

namespace Tovan.Network.Tests;

/// <summary>Servers that start with no accounts and hurry.</summary>
internal static class QuickServers
{
    public static LocalServers Start(string? accounts = null, bool developer = false) => LocalServers.Start(new LocalServerOptions
    {
        SignSalt = WirePeer.Salt,
        SignKey = WirePeer.Key,
        HttpPort = 0,
        LobbyPort = 0,
        MatchPort = 0,
        AccountFile = accounts ?? NewAccountFile(),
        DeveloperMode = developer,
        MatchStep = TimeSpan.FromMilliseconds(5),
        MatchingTime = TimeSpan.FromMilliseconds(20),
    });

    public static string NewAccountFile() => Path.Combine(Engine.DataFolder.Path, $"accounts-{Guid.NewGuid():N}.json");
}
