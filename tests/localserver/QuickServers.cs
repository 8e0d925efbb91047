
namespace Tovan.LocalServer.Tests;

/// <summary>Servers that start with no accounts and hurry.</summary>
internal static class QuickServers
{
    /// <param name="patience">As usual when none is given: on a busy machine a player may take a moment to say his name.</param>
    public static LocalServers Start(string? accounts = null, TimeSpan? matchingTime = null, TimeSpan? patience = null, string? updates = null, bool isForDevelopers = false) => LocalServers.Start(new LocalServerOptions
    {
        SignSalt = WirePeer.Salt,
        SignKey = WirePeer.Key,
        HttpPort = 0,
        LobbyPort = 0,
        MatchPort = 0,
        HasCompany = false,
        DeveloperMode = isForDevelopers,
        AccountFile = accounts ?? NewAccountFile(),
        MatchStep = TimeSpan.FromMilliseconds(5),
        MatchingTime = matchingTime ?? TimeSpan.FromMilliseconds(20),
        UpdatesFolder = updates ?? new LocalServerOptions().UpdatesFolder,
        Patience = patience ?? new LocalServerOptions().Patience,
    });

    public static string NewAccountFile() => Path.Combine(Engine.DataFolder.Path, $"accounts-{Guid.NewGuid():N}.json");
}
