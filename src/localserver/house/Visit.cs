using System.Diagnostics;
using System.Net.Sockets;
using Tovan.Engine;

namespace Tovan.LocalServer;

/// <summary>A game's hold on the servers: they stay for as long as it lasts, and it ends with the game, however that ends.</summary>
public sealed class Visit : IDisposable
{
    /// <summary>Asks the program to run for games only: without a terminal, and until so many seconds after the last one has gone.</summary>
    public const string ForGames = "--for-games";

    /// <summary>Names the folder of an update whose code this program must run: that of the game which has started it.</summary>
    public const string CodeVariable = "VANTORRA_CODE";

    /// <summary>Then it is time to see whether they are frozen.</summary>
    private const int SilentMs = 2_000;

    /// <summary>Silent for so long, they are beyond hope. On a busy machine it takes some seconds until they have read their tables.</summary>
    private const int PatienceMs = 30_000;

    private const int BetweenTriesMs = 10;

    private readonly ServersHome _home;
    private readonly Socket _socket;
    private readonly NetworkStream _stream;
    private readonly StreamReader _reader;

    private Visit(ServersHome home, Socket socket, Greeting greeting)
    {
        _home = home;
        _socket = socket;
        _stream = new NetworkStream(socket);
        _reader = new StreamReader(_stream);
        Welcome = Json.Read<Welcome>(Ask(Json.Write(greeting)))!;
    }

    /// <summary>Where the running game has its code from, when that is an update. Servers of another build would have to make way at once.</summary>
    public static string? CodeFolder { get; set; }

    public Welcome Welcome { get; }

    /// <summary>Comes to the servers of this user, and starts them if there are none.</summary>
    /// <exception cref="IOException">They cannot be started, or their folder belongs to somebody else.</exception>
    public static Visit Begin(ServersHome home, Greeting greeting)
    {
        home.CheckOwner();
        if (TryBegin(home, greeting) is { } running)
        {
            return running;
        }

        home.Open();
        long start = Environment.TickCount64;
        Process? program = null;
        try
        {
            while (true)
            {
                if (TryBegin(home, greeting) is { } visit)
                {
                    return visit;
                }

                if (program is { HasExited: true, ExitCode: not 0 })
                {
                    throw new IOException($"The servers cannot run; {home.Log} says why.");
                }

                // Two games may start a program each: one of them finds the place taken and ends.
                if (program is null or { HasExited: true })
                {
                    program?.Dispose();
                    program = Launch(home);
                }

                if (Environment.TickCount64 - start > PatienceMs)
                {
                    throw new IOException("The servers do not answer.");
                }

                Thread.Sleep(BetweenTriesMs);
            }
        }
        catch (System.ComponentModel.Win32Exception error)
        {
            throw new IOException($"The servers cannot be started: {error.Message}", error);
        }
        finally
        {
            program?.Dispose();
        }
    }

    /// <summary>Returns when the servers are gone, or frozen and therefore ended.</summary>
    public void WaitForEnd(TimeSpan beat)
    {
        try
        {
            while (true)
            {
                Thread.Sleep(beat);
                Ask("");
            }
        }
        catch (IOException)
        {
            // They have ended.
        }
        catch (TimeoutException)
        {
            End(_home, _socket);
        }
    }

    public void Dispose() => _socket.Dispose();

    /// <summary>None when nobody is there.</summary>
    internal static Visit? TryBegin(ServersHome home, Greeting greeting)
    {
        Socket? socket = null;
        try
        {
            socket = PrivateLines.Enter(home.Door, SilentMs);
            return new Visit(home, socket, greeting);
        }
        catch (Exception error) when (error is SocketException or IOException)
        {
            socket?.Dispose();
            return null;
        }
        catch (TimeoutException)
        {
            End(home, socket!);
            socket!.Dispose();
            return null;
        }
    }

    /// <summary>The door is open, though perhaps nobody answers behind it.</summary>
    internal static bool IsSomebodyThere(ServersHome home)
    {
        try
        {
            using Socket socket = PrivateLines.Enter(home.Door, SilentMs);
            return true;
        }
        catch (SocketException)
        {
            return false;
        }
    }

    private static Process Launch(ServersHome home)
    {
        // Only the game's own program knows how to run an update's code.
        string program = Path.Combine(AppContext.BaseDirectory, CodeFolder is null ? "LocalServer" : "Vantorra");
        string self = Environment.ProcessPath ?? "";
        string[] wish = [ForGames, $"{home.GraceSeconds}"];
        ProcessStartInfo start = Path.GetFileNameWithoutExtension(self) == "dotnet"
            ? new ProcessStartInfo(self, [program + ".dll", .. wish])
            : new ProcessStartInfo(program + (OperatingSystem.IsWindows() ? ".exe" : ""), wish);
        start.CreateNoWindow = true;
        start.WorkingDirectory = home.Folder;
        start.Environment["VANTORRA_DATA"] = home.Folder;
        start.Environment[CodeVariable] = CodeFolder;
        return Process.Start(start)!;
    }

    /// <summary>What the servers have told any player is stored, so nothing but a running match is lost.</summary>
    internal static void End(Process frozen)
    {
        try
        {
            Log.Warning($"The servers do not answer any more: process {frozen.Id} is ended.");
            frozen.Kill();
            frozen.WaitForExit(PatienceMs);
        }
        catch (Exception error) when (error is InvalidOperationException or System.ComponentModel.Win32Exception)
        {
            Log.Warning($"The servers do not answer any more: {error.Message}");
        }
    }

    /// <summary>Who holds the line, else who lives in the house.</summary>
    private static void End(ServersHome home, Socket line)
    {
        using Process? frozen = Find(Caller.Of(line).Process) ?? home.FindProgram();
        if (frozen is null)
        {
            Log.Warning("The servers do not answer any more, and nothing tells which process they are.");
            return;
        }

        End(frozen);

        static Process? Find(int process)
        {
            try
            {
                // Number 0 would be everything that was started together with this game.
                return process == Caller.Unknown ? null : Process.GetProcessById(process);
            }
            catch (ArgumentException)
            {
                return null;
            }
        }
    }

    /// <exception cref="TimeoutException">They are frozen.</exception>
    private string Ask(string line)
    {
        _stream.Write(System.Text.Encoding.UTF8.GetBytes(line + "\n"));
        for (int silentMs = SilentMs; ; silentMs += SilentMs)
        {
            try
            {
                return _reader.ReadLine() ?? throw new IOException("The servers have ended.");
            }
            catch (IOException error) when (error.InnerException is SocketException { SocketErrorCode: SocketError.TimedOut })
            {
                if (silentMs >= PatienceMs || Caller.IsStopped(Caller.Of(_socket).Process))
                {
                    throw new TimeoutException("The servers are frozen.", error);
                }
            }
        }
    }
}
