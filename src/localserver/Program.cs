using Tovan.Engine;
using Tovan.LocalServer;

// Several games can meet here: start this once and let their settings name its addresses.
if (Environment.GetEnvironmentVariable("VANTORRA_SIGN_SALT") is not { Length: > 0 } salt)
{
    Console.Error.WriteLine("VANTORRA_SIGN_SALT must hold the salt with which the games sign their calls.");
    return 2;
}

LogConsole.Open();
using var stop = new ManualResetEventSlim();
Console.CancelKeyPress += (_, pressed) =>
{
    pressed.Cancel = true;
    stop.Set();
};
using LocalServers servers = LocalServers.Start(new LocalServerOptions { SignSalt = salt });
Console.WriteLine($"HTTP {servers.HttpAddress}, lobby {servers.LobbyAddress}, matches {servers.MatchAddress}. Ctrl+C ends them.");
stop.Wait();
return 0;
