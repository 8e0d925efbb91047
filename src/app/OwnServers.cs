using System.Net;
using Tovan.Engine;
using Tovan.LocalServer;
using Tovan.Network;
using Tovan.Network.Configs;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.LogicDefines.Enums;

namespace Tovan.Vantorra.App;

/// <summary>The servers that the game brings along, for when its region is this machine.</summary>
internal static class OwnServers
{
    private const string RegionList = "application/RegionInfos";

    /// <summary>For developers: "off" leads new players straight to their first match.</summary>
    private const string LessonsVariable = "VANTORRA_LESSONS";

    private static readonly TimeSpan s_pause = TimeSpan.FromSeconds(0.4);

    private static string NotesOfNewAccounts => HasNoLessons ? LocalServerOptions.HadLessons : "";

    private static bool HasNoLessons => Environment.GetEnvironmentVariable(LessonsVariable) == "off";

    /// <summary>They get ready on other threads. What is returned is set as soon as the game may call them, or need not.</summary>
    public static ManualResetEventSlim Start()
    {
        if (HasNoLessons && !Preferences.HasKey(SettingsKey.SelectedGameMode))
        {
            // As the lessons leave it.
            Preferences.SetInt(SettingsKey.SelectedGameMode, (int)GameMode.RankTeam1v1WaitingRoom);
        }

        ManualResetEventSlim reachable = new();
        Task.Run(() =>
        {
            try
            {
                Start(reachable.Set);
            }
            catch (Exception error)
            {
                Log.Exception(error);
            }
            finally
            {
                reachable.Set();
            }
        });
        return reachable;
    }

    /// <summary>On free ports, where no other game on this machine can disturb what is shown.</summary>
    public static void StartApart()
    {
        ServerConfig.Init();
        LocalServers servers = LocalServers.Start(new LocalServerOptions { HttpPort = 0, LobbyPort = 0, MatchPort = 0, NotesOfNewAccounts = NotesOfNewAccounts });
        var lobby = new AddressInfo { host = IPAddress.Loopback.ToString(), port = servers.LobbyAddress.Port };
        string content = servers.HttpAddress + "/content";
        var region = new RegionInfo
        {
            Code = ServerConfig.GetCurrentRegion(),
            DevAddress = servers.HttpAddress,
            ReleaseAddress = servers.HttpAddress,
            DevGameServer = lobby,
            ReleaseGameServer = lobby,
            CDNAddress = content,
            BackupCDNAddress = content,
        };
        Assets.Provide(RegionList, () => new RegionInfos { Infos = [region] });
    }

    private static void Start(Action reachable)
    {
        ServerConfig.Init();
        var http = new Uri(ServerConfig.HttpServer);
        if (!http.IsLoopback)
        {
            return;
        }

        for (int tries = 1; ; tries++)
        {
            try
            {
                var servers = LocalServers.Start(new LocalServerOptions { HttpPort = http.Port, LobbyPort = ServerConfig.GameServer.port, Reachable = reachable, NotesOfNewAccounts = NotesOfNewAccounts });

                // A game that starts anew finds the ports free.
                Engine.App.Quitting += servers.Dispose;
                return;
            }
            catch (IOException taken)
            {
                // Another game on this machine: the two meet on its servers, and this one brings its own when those are gone.
                // The first time it may be this game's former self, which a restart has not quite ended.
                if (tries == 2)
                {
                    Log.Warning(taken.Message);
                    reachable();
                }
            }

            Thread.Sleep(s_pause);
        }
    }
}
