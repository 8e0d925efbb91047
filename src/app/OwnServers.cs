using Tovan.Engine;
using Tovan.LocalServer;
using Tovan.Network.Configs;

namespace Tovan.Vantorra.App;

/// <summary>The servers that the game brings along, for when its region is this machine.</summary>
internal static class OwnServers
{
    public static void Start()
    {
        ServerConfig.Init();
        var http = new Uri(ServerConfig.HttpServer);
        if (!http.IsLoopback)
        {
            return;
        }

        try
        {
            var servers = LocalServers.Start(new LocalServerOptions { HttpPort = http.Port, LobbyPort = ServerConfig.GameServer.port });

            // A game that starts anew finds the ports free.
            Engine.App.Quitting += servers.Dispose;
        }
        catch (IOException taken)
        {
            // Most likely another game on this machine: the two then meet on its servers.
            Log.Warning(taken.Message);
        }
    }
}
