using System.Runtime.InteropServices;

namespace Tovan.Engine;

/// <summary>Folders and files that other users of the machine must not read: whoever knows a guest's number is that guest.</summary>
public static class PrivateStorage
{
    /// <summary>As Linux and macOS, Linux, and Windows call it.</summary>
    private const int NoSpace = 28, NoQuota = 122, DiskFull = 112;

    /// <summary>Of a file that another program holds, as Linux, macOS and Windows call it.</summary>
    private const int LinuxHeld = 11, MacHeld = 35, WindowsHeld = 32;

    private const UnixFileMode OwnFile = UnixFileMode.UserRead | UnixFileMode.UserWrite;
    private const UnixFileMode OwnFolder = OwnFile | UnixFileMode.UserExecute;

    /// <summary>Nothing changes where it exists.</summary>
    public static void CreateFolder(string folder)
    {
        if (OperatingSystem.IsWindows())
        {
            Directory.CreateDirectory(folder); // What lies in a user's folders there is his alone.
        }
        else
        {
            Directory.CreateDirectory(folder, OwnFolder);
        }
    }

    /// <summary>Makes sure that new files can lie there, which is more than that old ones can be written. Gives what stands in the way.</summary>
    public static Exception? FindObstacle(string folder)
    {
        try
        {
            CreateFolder(folder);
            string probe = Path.Combine(folder, ".probe");
            File.WriteAllText(probe, "");
            File.Delete(probe);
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
        if (!OperatingSystem.IsWindows() && !IsInFolderOfAnother(path))
        {
            options.UnixCreateMode = OwnFile;
        }

        FileStream file = new(path, options);
        Restrict(path);
        return file;
    }

    /// <summary>For what former versions have left readable for everybody.</summary>
    public static void Restrict(string path)
    {
        if (OperatingSystem.IsWindows() || !Path.Exists(path) || IsInFolderOfAnother(path))
        {
            return;
        }

        try
        {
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

    /// <summary>Root has started the game for a player, who must be able to read what it leaves there. The folder keeps all others out.</summary>
    private static bool IsInFolderOfAnother(string path)
    {
        const int fromHere = -100, userOnly = 8, userAt = 20, statusLength = 256;
        if (!OperatingSystem.IsLinux() || !Environment.IsPrivilegedProcess)
        {
            return false;
        }

        Span<byte> status = stackalloc byte[statusLength];
        return statx(fromHere, Path.GetDirectoryName(Path.GetFullPath(path))!, 0, userOnly, ref status[0]) == 0 && BitConverter.ToInt32(status[userAt..]) != 0;
    }

    [DllImport("libc", CharSet = CharSet.Ansi)]
    private static extern int statx(int place, string path, int flags, uint wanted, ref byte status);
}
