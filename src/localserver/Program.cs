using Tovan.Engine;
using Tovan.LocalServer;

// The first game on a machine starts this program for all of them. Started by hand, it stays until Ctrl+C.
bool isForGames = args is [Visit.ForGames, _];
if (isForGames)
{
    OwnSession.Begin();
}
else
{
    LogConsole.Open();
}

if (Environment.GetEnvironmentVariable("VANTORRA_DATA") is null or "")
{
    Environment.SetEnvironmentVariable("VANTORRA_DATA", ServersHome.Usual.Folder);
}

// Not the data folder's path: where that cannot be written it is a copy, in which no game looks for the servers.
string home = Path.GetFullPath(Environment.GetEnvironmentVariable("VANTORRA_DATA")!);
return ServersProgram.Run(isForGames ? new ServersHome(home, int.Parse(args[1])) : new ServersHome(home), isForGames);

/// <summary>Said aloud, since the web server's package makes it public otherwise, and other programs have one too.</summary>
internal sealed partial class Program;
