using System.Diagnostics;
using System.Runtime.InteropServices;
using Tovan.Engine;
using Tovan.Vantorra.Config;

namespace Tovan.LocalServer;

/// <summary>The servers as a process of their own, which every game of this user can come to.</summary>
public static class ServersProgram
{
    private const int LongestLog = 1024 * 1024;

    /// <summary>Storing the accounts takes far less, also on a slow disk. Programs of former versions do not say their number.</summary>
    private const int StrangerMs = 10_000;

    /// <summary>A program that neither opens its door nor ends in this time never will. The game waits a little longer.</summary>
    private const int HangingMs = 20_000;

    private static readonly TimeSpan s_beat = TimeSpan.FromSeconds(0.5);
    private static readonly TimeSpan s_pause = TimeSpan.FromMilliseconds(10);

    /// <summary>The first game on a machine starts this program for all of them. Started by hand, it stays until Ctrl+C. Gives the program's exit code.</summary>
    public static int Run(string[] args)
    {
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
        return Run(isForGames ? new ServersHome(home, int.Parse(args[1])) : new ServersHome(home), isForGames);
    }

    internal static int Run(ServersHome home, bool isForGames)
    {
        try
        {
            home.Open();
            using FileStream? hold = Hold(home);
            if (hold is null)
            {
                Log.Info("The servers are running already.");
                return isForGames ? 0 : 1;
            }

            using LogFile log = new(home.Log, LongestLog);
            try
            {
                Serve(home, hold, isForGames);
                return 0;
            }
            catch (Exception error)
            {
                Log.Exception(error);
                return 1;
            }
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            // There is no log to keep it in, but a game asks the folder itself.
            Log.Error(error.Message);
            return 1;
        }
    }

    /// <param name="hold">Let go of as soon as other servers may have the accounts.</param>
    private static void Serve(ServersHome home, FileStream hold, bool isForGames)
    {
        using ManualResetEventSlim stop = new();
        using PosixSignalRegistration interrupted = PosixSignalRegistration.Create(PosixSignal.SIGINT, Stop);
        using PosixSignalRegistration terminated = PosixSignalRegistration.Create(PosixSignal.SIGTERM, Stop);
        ConfigManager.Inst.Init();
        PrivateLines.Folder = SocketFolder.Open(home.Folder);
        TaskCompletionSource<string> address = new(TaskCreationOptions.RunContinuationsAsynchronously);
        TaskCompletionSource<LocalServers> all = new(TaskCreationOptions.RunContinuationsAsynchronously);
        using Door door = new(home.Door, WelcomeAsync);
        using LocalServers servers = LocalServers.Start(new LocalServerOptions { Reachable = address.SetResult });
        all.SetResult(servers);
        Log.Info($"The servers are ready.{(isForGames ? "" : " Ctrl+C ends them.")}");
        while (!stop.Wait(s_beat) && !door.IsClosed && !(isForGames && !servers.AwaitsPlayers && door.TryClose(home.GraceSeconds)))
        {
        }

        Log.Info("The servers end.");

        // Those that follow put their sockets where these were, which must be gone by then.
        door.Dispose();
        servers.Dispose();
        hold.Dispose();

        void Stop(PosixSignalContext signal)
        {
            signal.Cancel = true;
            stop.Set();
        }

        async Task<Welcome> WelcomeAsync(Greeting game)
        {
            // Most games need not wait for more than an address.
            string http = await address.Task.ConfigureAwait(false);
            if (game is { OldHome: null, NotesOfNewAccounts: "" } && !all.Task.IsCompleted)
            {
                return new Welcome(Greeting.ThisBuild, http, null, OffersUpdatesOnly: true);
            }

            LocalServers ready = await all.Task.ConfigureAwait(false);
            ready.NoteWithNewAccounts(game.NotesOfNewAccounts);
            return new Welcome(Greeting.ThisBuild, http, game.OldHome is { } old ? ready.TakeAccountsFrom(old) : null, OffersUpdatesOnly: true);
        }
    }

    /// <summary>Waits for servers that are about to end. None as soon as others can be spoken to.</summary>
    private static FileStream? Hold(ServersHome home)
    {
        for (long start = Environment.TickCount64; ; Thread.Sleep(s_pause))
        {
            if (home.TryHold() is { } hold)
            {
                return hold;
            }

            if (Visit.IsSomebodyThere(home))
            {
                return null;
            }

            long waitedMs = Environment.TickCount64 - start;
            using Process? holder = home.FindProgram();
            if (holder is null && waitedMs > StrangerMs && home.TryHoldInstead() is { } instead)
            {
                return instead;
            }

            if (holder is not null && (waitedMs > HangingMs || Caller.IsStopped(holder.Id)))
            {
                Visit.End(holder);
            }
        }
    }
}
