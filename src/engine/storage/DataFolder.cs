namespace Tovan.Engine;

/// <summary>Where this instance of the game keeps what must outlive it. Fixed for the life of the process.</summary>
/// <remarks>Beside another instance on one machine it is the next free folder, also of those that <c>--data FOLDER</c> names. <c>VANTORRA_DATA</c> is taken as it stands.</remarks>
public static class DataFolder
{
    private const string UsualName = "Vantorra";
    private const string LockFile = ".inuse";

    /// <summary>Lies there while the instance that lives in the folder is on its way out.</summary>
    private const string LeavingFile = ".leaving";

    /// <summary>For temporary files, where a variable names a place that does not exist.</summary>
    private static string SystemsPlace => OperatingSystem.IsWindows() ? Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData) : "/tmp";

    /// <summary>A hanging game is ended before.</summary>
    private const int LongestLeaveMs = 15_000;

    /// <summary>Held as long as the process lives; the system lets go of it even after a crash.</summary>
    private static readonly List<FileStream> s_locks = [];

    private static readonly string s_wanted = Choose();

    /// <summary>The full path; the folder exists and can be written.</summary>
    public static string Path { get; } = Open(s_wanted);

    /// <summary>The folder that names this installation, also while a copy stands in for it.</summary>
    public static string Home => s_wanted;

    /// <summary>For what holds in all of this user's installations, whatever data folder each of them was given. Nobody else can write there.</summary>
    public static string OfUser { get; } = System.IO.Path.Combine(
        Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify), UsualName + " Servers");

    /// <summary>A folder that cannot be written is replaced by a copy for this session, so that the game starts with all it had.</summary>
    public static string Open(string folder)
    {
        if (PrivateStorage.FindObstacle(folder) is not { } obstacle)
        {
            return folder;
        }

        // This comes before any log file is open, so the console hears it too.
        string text = $"The folder {folder} cannot be written. The game starts with what is there, but keeps nothing new: {obstacle.Message}";
        Console.Error.WriteLine(text);
        Log.Error(text);
        return Copy(folder);
    }

    /// <summary>All that can be read of the folder, in one that is gone when the program ends. Nothing of another user's, who may have put there what he likes.</summary>
    public static string Copy(string folder)
    {
        string copy = MakeTemporary();
        if (Directory.Exists(folder) && !PrivateStorage.IsOfAnother(folder))
        {
            CopyFiles(folder, copy);
        }

        return copy;
    }

    /// <summary>Nobody but this user may look into it, and it is gone when the program ends.</summary>
    public static string MakeTemporary() => MakeTemporary(static _ => true, System.IO.Path.GetTempPath());

    /// <summary>In the first of the places where it can be made and is of use, last in the system's own.</summary>
    /// <exception cref="IOException">There is none.</exception>
    public static string MakeTemporary(Predicate<string> isOfUse, params IEnumerable<string?> places)
    {
        foreach (string place in places.Append(SystemsPlace).OfType<string>().Where(Directory.Exists))
        {
            // Short, since sockets may lie there.
            string folder;
            do
            {
                folder = System.IO.Path.Combine(place, "vantorra" + System.IO.Path.GetRandomFileName()[..4]);
            }
            while (System.IO.Path.Exists(folder));

            if (PrivateStorage.FindObstacle(folder) is null && !PrivateStorage.IsOfAnother(folder) && isOfUse(folder))
            {
                AppDomain.CurrentDomain.ProcessExit += (_, _) => Delete(folder);
                return folder;
            }

            Delete(folder);
        }

        throw new IOException("The system has no place for temporary files.");
    }

    private static void Delete(string folder) => SafeFile.Try(() =>
    {
        if (Directory.Exists(folder))
        {
            Directory.Delete(folder, recursive: true);
        }
    });

    private static void CopyFiles(string from, string to)
    {
        foreach (string file in Directory.EnumerateFiles(from, "*", new EnumerationOptions { RecurseSubdirectories = true, IgnoreInaccessible = true }))
        {
            if (System.IO.Path.GetExtension(file) == ".log")
            {
                continue;
            }

            string copy = System.IO.Path.Combine(to, System.IO.Path.GetRelativePath(from, file));
            Directory.CreateDirectory(System.IO.Path.GetDirectoryName(copy)!);
            try
            {
                File.WriteAllBytes(copy, File.ReadAllBytes(file));
            }
            catch (Exception error) when (error is IOException or UnauthorizedAccessException)
            {
                Log.Warning($"{file} cannot be read: {error.Message}");
            }
        }
    }

    private static string Choose()
    {
        string[] arguments = Environment.GetCommandLineArgs();
        int option = Array.IndexOf(arguments, "--data");
        if (option >= 0 && option + 1 < arguments.Length && arguments[option + 1] != "")
        {
            return FirstFree(System.IO.Path.TrimEndingDirectorySeparator(System.IO.Path.GetFullPath(arguments[option + 1])));
        }

        return Environment.GetEnvironmentVariable("VANTORRA_DATA") is { Length: > 0 } given
            ? System.IO.Path.GetFullPath(given)
            : FirstFree(System.IO.Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify), UsualName), isOurs: true);
    }

    /// <summary>From here on whoever starts the game again waits for this folder: he would be somebody else in the next one.</summary>
    public static void Leave()
    {
        if (s_locks.Count > 0)
        {
            try
            {
                File.WriteAllText(System.IO.Path.Combine(s_wanted, LeavingFile), "");
            }
            catch (Exception error) when (error is IOException or UnauthorizedAccessException)
            {
                Log.Warning($"Who starts the game again at once may get another folder: {error.Message}");
            }
        }
    }

    /// <summary>The next instance may have the folder.</summary>
    public static void Release()
    {
        s_locks.ForEach(static held => held.Dispose());
        s_locks.Clear();
    }

    /// <summary>The folder, or while that is in use "folder 2" and so on. One that cannot be written counts as free: it gets its stand-in later.</summary>
    /// <param name="isOurs">Nothing but the game's is in there, so others may be kept out although former versions did not. Of one that somebody names this holds while it is empty.</param>
    public static string FirstFree(string first, bool isOurs = false)
    {
        long givesUp = Environment.TickCount64 + LongestLeaveMs;
        for (int number = 1; ; number++)
        {
            string folder = number == 1 ? first : $"{first} {number}";
            string leaving = System.IO.Path.Combine(folder, LeavingFile);
            try
            {
                PrivateStorage.CreateFolder(folder);
                if (isOurs || !Directory.EnumerateFileSystemEntries(folder).Any())
                {
                    PrivateStorage.Restrict(folder);
                }

                s_locks.Add(PrivateStorage.Hold(System.IO.Path.Combine(folder, LockFile)));
                File.Delete(leaving);
                return folder;
            }
            catch (IOException error) when (PrivateStorage.IsHeldByAnother(error))
            {
                // Another instance lives here, or is about to go.
                if (File.Exists(leaving) && Environment.TickCount64 < givesUp)
                {
                    Thread.Sleep(20);
                    number--;
                }
            }
            catch (Exception error) when (error is IOException or UnauthorizedAccessException)
            {
                return folder;
            }
        }
    }
}
