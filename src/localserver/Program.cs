using Tovan.Engine;
using Tovan.LocalServer;
using Tovan.Vantorra.Config;

// Several games can meet here: the first game on a machine does the same as this program.
LogConsole.Open();
using ManualResetEventSlim stop = new();
Console.CancelKeyPress += (_, pressed) =>
{
    pressed.Cancel = true;
    stop.Set();
};
ConfigManager.Inst.Init();
using LocalServers servers = LocalServers.Start(new LocalServerOptions());
Console.WriteLine($"HTTP {servers.HttpAddress}, lobby {servers.LobbyAddress}, matches {servers.MatchAddress}. Ctrl+C ends them.");
stop.Wait();
