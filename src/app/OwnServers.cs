using cfg;
using Tovan.Engine;
using Tovan.LocalServer;
using Tovan.Network.Configs;
using Tovan.Vantorra.Entry;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.LogicDefines.Enums;

namespace Tovan.Vantorra.App;

/// <summary>The servers that the game brings along, for when its region is this machine.</summary>
internal static class OwnServers
{
    private const string RegionList = "application/RegionInfos";

    /// <summary>For developers: "off" leads new players straight to their first match.</summary>
    private const string LessonsVariable = "VANTORRA_LESSONS";

    /// <summary>For developers: "inside" keeps the servers in the game's own process, as counted frames do.</summary>
    private const string PlaceVariable = "VANTORRA_SERVERS";

    private static readonly TimeSpan s_beat = TimeSpan.FromSeconds(1);

    private static string NotesOfNewAccounts => HasNoLessons ? LocalServerOptions.HadLessons : "";

    private static bool HasNoLessons => Environment.GetEnvironmentVariable(LessonsVariable) == "off";

    /// <summary>Finds the servers that all games of this user share, or starts them, on another thread. Later <see cref="Use"/> what comes of it.</summary>
    public static Task<Visit?> FindOrStart()
    {
        if (HasNoLessons && !Preferences.HasKey(SettingsKey.SelectedGameMode))
        {
            // As the lessons leave it.
            Preferences.SetInt(SettingsKey.SelectedGameMode, (int)GameMode.RankTeam1v1WaitingRoom);
        }

        return Environment.GetEnvironmentVariable(PlaceVariable) == "inside" ? Task.FromResult<Visit?>(null) : Task.Run(Visit);
    }

    /// <summary>None: the game keeps servers of its own.</summary>
    public static void Use(Visit? visit)
    {
        ServerConfig.Init();
        if (!IsOnThisMachine)
        {
            return;
        }

        if (visit is null)
        {
            StartApart();
            return;
        }

        UseAddress(visit.Welcome.HttpAddress);
        if (visit.Welcome.NewNumbers is { } numbers)
        {
            StoredNumbers.Change(numbers);
        }

        new Thread(() => Stay(visit)) { IsBackground = true, Name = "Servers" }.Start();
    }

    /// <summary>In this process and on free ports, where no other game on this machine can disturb what is shown.</summary>
    public static void StartApart()
    {
        ServerConfig.Init();
        try
        {
            LocalServers servers = LocalServers.Start(new LocalServerOptions { HttpPort = 0, LobbyPort = 0, MatchPort = 0, NotesOfNewAccounts = NotesOfNewAccounts });
            Engine.App.Quitting += servers.Dispose;
            UseAddress(servers.HttpAddress);
        }
        catch (DataFormatError error)
        {
            // The start tells which file it is.
            Log.Exception(error);
            Assets.NoteDamaged(error.Message);
        }
    }

    private static bool IsOnThisMachine => new Uri(ServerConfig.HttpServer).IsLoopback;

    /// <summary>None where none are needed, or none can be started.</summary>
    private static Visit? Visit()
    {
        ServerConfig.Init();
        if (!IsOnThisMachine)
        {
            return null;
        }

        try
        {
            return LocalServer.Visit.Begin(ServersHome.Usual, new Greeting(Greeting.ThisBuild, NotesOfNewAccounts, Removal.IsNeededFor(DataFolder.Path) ? DataFolder.Path : null));
        }
        catch (Exception error)
        {
            // Whatever it is, such as a folder that cannot be written: it must not keep anybody from playing.
            Log.Error($"The game goes on with servers of its own: {error.Message}");
            return null;
        }
    }

    /// <summary>When the servers are gone, there must be others: this game's, or those that another one has started.</summary>
    private static void Stay(Visit visit)
    {
        visit.WaitForEnd(s_beat);
        visit.Dispose();
        if (Engine.App.IsQuitting)
        {
            return;
        }

        Log.Warning("The servers are gone. The game looks for others.");
        Visit? next = Visit();
        MainLoop.Post(() =>
        {
            Use(next);

            // They know nobody yet.
            Kernel.Event.Invoke(EventName.GameConnectionSignedOut);
        });
    }

    /// <summary>The sign-in names the other servers.</summary>
    private static void UseAddress(string http)
    {
        if (http == ServerConfig.HttpServer)
        {
            return;
        }

        string content = http + "/content";
        RegionInfo region = (ServerConfig.CurrentRegionInfo ?? new RegionInfo()) with { DevAddress = http, ReleaseAddress = http, CDNAddress = content, BackupCDNAddress = content };
        Assets.Provide(RegionList, () => new RegionInfos { Infos = [region] });
        ServerConfig.Init();
    }
}
