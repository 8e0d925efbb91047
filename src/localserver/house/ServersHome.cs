using Tovan.Engine;

namespace Tovan.LocalServer;

/// <summary>The folder of the servers that all games of this machine's user share: his players, whichever data folder each of them has, and where to find the servers.</summary>
/// <param name="graceSeconds">They stay for so long after the last game: long enough to close a window and open the next.</param>
public sealed class ServersHome(string folder, int graceSeconds = 10)
{
    /// <summary>A running program holds it; the system lets go of it however that program ends.</summary>
    private const string LockFile = "servers.lock";

    public static ServersHome Usual { get; } = new(DataFolder.OfUser);

    public string Folder => folder;

    public int GraceSeconds => graceSeconds;

    /// <summary>A socket of the file system: whoever can reach it is this user.</summary>
    public string Door => Path.Combine(folder, "door");

    public string Log => Path.Combine(folder, "servers.log");

    /// <summary>Nobody but this user may look into it.</summary>
    /// <exception cref="IOException">Nothing can be kept there.</exception>
    public void Open()
    {
        if (PrivateStorage.FindObstacle(folder) is { } obstacle)
        {
            throw new IOException($"The folder {folder} cannot be written: {obstacle.Message}", obstacle);
        }

        PrivateStorage.Restrict(folder);
    }

    /// <summary>Players are there, but this user may not read who they are.</summary>
    public bool HidesAccounts()
    {
        try
        {
            foreach (string file in Directory.Exists(folder) ? Directory.EnumerateFiles(folder, "accounts.json*") : [])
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
            return new FileStream(Path.Combine(folder, LockFile), FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
        }
        catch (IOException)
        {
            return null;
        }
    }
}
