using System.Runtime.InteropServices;

namespace Tovan.Engine;

/// <summary>Folders and files that other users of the machine must not read: whoever knows a guest's number is that guest.</summary>
/// <remarks>Root may have started the game for a player, as <c>sudo -E</c> does. What it leaves in his folders is his.</remarks>
public static class PrivateStorage
{
    /// <summary>As Linux and macOS, Linux, and Windows call it.</summary>
    private const int NoSpace = 28, NoQuota = 122, DiskFull = 112;

    /// <summary>Of a file that another program holds, as Linux, macOS and Windows call it.</summary>
    private const int LinuxHeld = 11, MacHeld = 35, WindowsHeld = 32;

    private const UnixFileMode OwnFile = UnixFileMode.UserRead | UnixFileMode.UserWrite;
    private const UnixFileMode OwnFolder = OwnFile | UnixFileMode.UserExecute;

    private const int Root = 0;

    /// <summary>Nothing changes where it exists.</summary>
    public static void CreateFolder(string folder)
    {
        if (OperatingSystem.IsWindows())
        {
            Directory.CreateDirectory(folder); // What lies in a user's folders there is his alone.
        }
        else if (!Directory.Exists(folder))
        {
            if (Path.GetDirectoryName(Path.GetFullPath(folder)) is { } parent)
            {
                CreateFolder(parent);
            }

            Directory.CreateDirectory(folder, OwnFolder);
            HandOver(folder);
        }
    }

    /// <summary>Makes sure that new files can lie there, which is more than that old ones can be written. Gives what stands in the way.</summary>
    public static Exception? FindObstacle(string folder)
    {
        try
        {
            CreateFolder(folder);

            // Others may be asking the same at this moment.
            using FileStream probe = new(Path.Combine(folder, $".probe-{Environment.ProcessId}-{Environment.CurrentManagedThreadId}"), FileMode.Create, FileAccess.Write, FileShare.None, bufferSize: 0, FileOptions.DeleteOnClose);
            return null;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            return error;
        }
    }

    /// <summary>Nothing is wrong with the folder, but its disk takes no more files.</summary>
    public static bool IsLackOfRoom(Exception obstacle) => (obstacle.HResult & 0xFFFF) is NoSpace or NoQuota or DiskFull;

    /// <summary>Another program holds the file, which otherwise could be opened.</summary>
    public static bool IsHeldByAnother(IOException obstacle) =>
        (obstacle.HResult & 0xFFFF) == (OperatingSystem.IsWindows() ? WindowsHeld : OperatingSystem.IsMacOS() ? MacHeld : LinuxHeld);

    /// <summary>Opens a new file to write, or one that was there before.</summary>
    public static FileStream Create(string path, FileMode mode = FileMode.Create, FileShare share = FileShare.None)
    {
        FileStreamOptions options = new() { Mode = mode, Access = FileAccess.Write, Share = share, BufferSize = 0 };
        if (!OperatingSystem.IsWindows())
        {
            options.UnixCreateMode = OwnFile;
        }

        FileStream file = new(path, options);
        Restrict(path);
        return file;
    }

    /// <summary>Adds to the end of a file, or begins it.</summary>
    public static void Append(string path, string text)
    {
        bool isNew = !File.Exists(path);
        File.AppendAllText(path, text);
        if (isNew)
        {
            Restrict(path);
        }
    }

    /// <summary>Takes a file that one program at a time can have, until it is disposed or the program ends, however that happens.</summary>
    /// <exception cref="IOException">See <see cref="IsHeldByAnother"/>.</exception>
    public static FileStream Hold(string path)
    {
        // Whoever can read a file could hold it.
        Restrict(path);
        return Create(path, FileMode.OpenOrCreate);
    }

    /// <summary>For what former versions have left readable for everybody, and for what comes into being without rights of its own.</summary>
    public static void Restrict(string path)
    {
        if (OperatingSystem.IsWindows() || !Path.Exists(path))
        {
            return;
        }

        try
        {
            if (!HandOver(path))
            {
                return; // The player must be able to read it. The folder keeps all others out.
            }

            UnixFileMode rights = Directory.Exists(path) ? OwnFolder : OwnFile;
            if ((File.GetUnixFileMode(path) & ~rights) != 0)
            {
                File.SetUnixFileMode(path, rights);
            }
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            // Some drives know no rights, and root's files stay as they are.
            Log.Info($"Others may be able to read {path}: {error.Message}");
        }
    }

    /// <summary>The number of the user whose file or folder it is; none where the system does not tell.</summary>
    public static int? OwnerOf(string path)
    {
        const int fromHere = -100, userOnly = 8, userAt = 20, statusLength = 256;
        if (!OperatingSystem.IsLinux())
        {
            return null;
        }

        Span<byte> status = stackalloc byte[statusLength];
        return statx(fromHere, path, 0, userOnly, ref status[0]) == 0 ? BitConverter.ToInt32(status[userAt..]) : null;
    }

    /// <summary>Another user has made it, and can do with it what he likes. Root could do that anyway.</summary>
    public static bool IsOfAnother(string path) =>
        !Environment.IsPrivilegedProcess && OwnerOf(path) is not (null or Root) and var owner && owner != geteuid();

    /// <summary>Gives the player what root has made in his folder. False when the disk does not allow it.</summary>
    private static bool HandOver(string path)
    {
        const int sameGroup = -1;
        bool isRoots = Environment.IsPrivilegedProcess && OwnerOf(path) == Root;
        int? player = isRoots ? OwnerOf(Path.GetDirectoryName(Path.GetFullPath(path)) ?? "/") : null;

        // Never what a link leads to.
        return player is null or Root || lchown(path, player.Value, sameGroup) == 0;
    }

    [DllImport("libc")]
    private static extern int geteuid();

    [DllImport("libc", CharSet = CharSet.Ansi)]
    private static extern int lchown(string path, int user, int group);

    [DllImport("libc", CharSet = CharSet.Ansi)]
    private static extern int statx(int place, string path, int flags, uint wanted, ref byte status);
}
