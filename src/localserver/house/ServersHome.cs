using System.ComponentModel;
using System.Diagnostics;
using System.Globalization;
using Tovan.Engine;

namespace Tovan.LocalServer;

/// <summary>The folder of the servers that all games of this machine's user share: his players, whichever data folder each of them has, and where to find the servers.</summary>
/// <param name="graceSeconds">They stay for so long after the last game: long enough to close a window and open the next.</param>
public sealed class ServersHome(string folder, int graceSeconds = 10)
{
    /// <summary>A running program holds it; the system lets go of it however that program ends.</summary>
    private const string LockFile = "servers.lock";

    /// <summary>Names that program, for whoever finds that it does not answer.</summary>
    private const string ProcessFile = "servers.process";

    private const string TurnFile = "servers.turn";

    /// <summary>The system may tell the same start a little differently each time.</summary>
    private static readonly TimeSpan s_sameStart = TimeSpan.FromSeconds(2);

    public static ServersHome Usual { get; } = new(DataFolder.OfUser);

    public string Folder => folder;

    public int GraceSeconds => graceSeconds;

    /// <summary>A socket of the file system: whoever can reach it is this user.</summary>
    public string Door => Path.Combine(Sockets, "door");

    /// <summary>The folder in which the running servers have their sockets.</summary>
    public string Sockets => SocketFolder.Find(folder);

    public string Log => Path.Combine(folder, "servers.log");

    /// <summary>Nobody but this user may look into it.</summary>
    /// <exception cref="IOException">Nothing can be kept there.</exception>
    public void Open()
    {
        CheckOwner();
        if (PrivateStorage.FindObstacle(folder) is { } obstacle)
        {
            throw new IOException($"The folder {folder} cannot be written: {obstacle.Message}", obstacle);
        }

        PrivateStorage.Restrict(folder);
    }

    /// <summary>Whoever has made the folder can read and change all that is in it, and would be every player.</summary>
    /// <exception cref="IOException">It was another user.</exception>
    public void CheckOwner()
    {
        if (PrivateStorage.IsOfAnother(folder))
        {
            throw new IOException($"The folder {folder} belongs to another user of this machine, number {PrivateStorage.OwnerOf(folder)}.");
        }
    }

    /// <summary>Players are there, but this user may not read who they are.</summary>
    public bool HidesAccounts()
    {
        try
        {
            foreach (string file in Directory.Exists(folder) && !PrivateStorage.IsOfAnother(folder) ? Directory.EnumerateFiles(folder, "accounts.json*") : [])
            {
                using FileStream readable = new(file, FileMode.Open, FileAccess.Read, FileShare.ReadWrite);
            }

            return false;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            return true;
        }
    }

    /// <summary>None while other servers live here.</summary>
    internal FileStream? TryHold()
    {
        try
        {
            FileStream hold = PrivateStorage.Hold(Path.Combine(folder, LockFile));
            using Process self = Process.GetCurrentProcess();
            SafeFile.TryWrite(Path.Combine(folder, ProcessFile), $"{self.Id} {StartOf(self)}");
            return hold;
        }
        catch (IOException error) when (PrivateStorage.IsHeldByAnother(error))
        {
            return null;
        }
    }

    /// <summary>The program that lives here, or the last that did if it still runs.</summary>
    internal Process? FindProgram()
    {
        Process? program = null;
        try
        {
            string[] noted = File.ReadAllText(Path.Combine(folder, ProcessFile)).Split(' ');
            program = Process.GetProcessById(int.Parse(noted[0], CultureInfo.InvariantCulture));

            // Another one may have its number by now.
            if (Math.Abs(StartOf(program) - long.Parse(noted[1], CultureInfo.InvariantCulture)) < s_sameStart.Ticks)
            {
                return program;
            }
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException or FormatException or IndexOutOfRangeException or ArgumentException or InvalidOperationException or Win32Exception)
        {
            // It has ended, or never said its number.
        }

        program?.Dispose();
        return null;
    }

    /// <summary>For when something holds the place that is no servers' program: from then on it holds nothing. None if there is such a program after all.</summary>
    internal FileStream? TryHoldInstead()
    {
        try
        {
            // One at a time: another program may just have done the same.
            using FileStream turn = PrivateStorage.Hold(Path.Combine(folder, TurnFile));
            using Process? program = FindProgram();
            if (program is not null)
            {
                return null;
            }

            File.Delete(Path.Combine(folder, LockFile));
            return TryHold();
        }
        catch (IOException error)
        {
            Engine.Log.Warning($"{folder} stays taken: {error.Message}");
            return null;
        }
    }

    private static long StartOf(Process program) => program.StartTime.ToUniversalTime().Ticks;
}
