using Tovan.Engine;
using Tovan.LocalServer;

// Several games can meet here: start this once and let their settings name its addresses.
string? salt = Environment.GetEnvironmentVariable("VANTORRA_SIGN_SALT");
string? key = Environment.GetEnvironmentVariable("VANTORRA_SIGN_KEY");
if (string.IsNullOrEmpty(salt) || string.IsNullOrEmpty(key))
{
    Console.Error.WriteLine("VANTORRA_SIGN_SALT and VANTORRA_SIGN_KEY must hold what the games sign their calls with.");
    return 2;
}

LogConsole.Open();
using var stop = new ManualResetEventSlim();
Console.CancelKeyPress += (_, pressed) =>
{
    pressed.Cancel = true;
    stop.Set();
};
using LocalServers servers = LocalServers.Start(new LocalServerOptions { SignSalt = salt, SignKey = key });
Console.WriteLine($"HTTP {servers.HttpAddress}, lobby {servers.LobbyAddress}, matches {servers.MatchAddress}. Ctrl+C ends them.");
stop.Wait();
return 0;
