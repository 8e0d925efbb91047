namespace Tovan.Engine;

/// <summary>Where this instance of the game keeps what must outlive it. Fixed for the life of the process.</summary>
/// <remarks>Beside another instance on one machine it is the next free folder, unless <c>--data FOLDER</c> or <c>VANTORRA_DATA</c> names one.</remarks>
public static class DataFolder
{
    private const string UsualName = "Vantorra";
    private const string LockFile = ".inuse";

    /// <summary>Held as long as the process lives; the system lets go of it even after a crash.</summary>
    private static readonly List<FileStream> s_locks = [];

    private static readonly string s_wanted = Choose();

    /// <summary>The full path; the folder exists and can be written.</summary>
    public static string Path { get; } = Open(s_wanted);

    /// <summary>The folder that names this installation, also while a copy stands in for it.</summary>
    public static string Home => s_wanted;

    /// <summary>A folder that cannot be written is replaced by a copy for this session, so that the game starts with all it had.</summary>
    public static string Open(string folder)
    {
        try
        {
            Directory.CreateDirectory(folder);
            string probe = System.IO.Path.Combine(folder, ".probe");
            File.WriteAllText(probe, "");
            File.Delete(probe);
            return folder;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            string copy = Directory.CreateTempSubdirectory("vantorra").FullName;
            if (Directory.Exists(folder))
            {
                CopyFiles(folder, copy);
            }

            // This comes before any log file is open, so the console hears it too.
            string text = $"The folder {folder} cannot be written. The game starts with what is there, but keeps nothing new: {error.Message}";
            Console.Error.WriteLine(text);
            Log.Error(text);
            return copy;
        }
    }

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
        string? wanted = option >= 0 && option + 1 < arguments.Length ? arguments[option + 1] : Environment.GetEnvironmentVariable("VANTORRA_DATA");
        return string.IsNullOrEmpty(wanted)
            ? FirstFree(Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify))
            : System.IO.Path.GetFullPath(wanted);
    }

    /// <summary>"Vantorra", or while that is in use "Vantorra 2" and so on. A folder that cannot be written counts as free: it gets its stand-in later.</summary>
    public static string FirstFree(string parent)
    {
        for (int number = 1; ; number++)
        {
            string folder = System.IO.Path.Combine(parent, number == 1 ? UsualName : $"{UsualName} {number}");
            try
            {
                Directory.CreateDirectory(folder);
                s_locks.Add(new FileStream(System.IO.Path.Combine(folder, LockFile), FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None));
                return folder;
            }
            catch (UnauthorizedAccessException)
            {
                return folder;
            }
            catch (IOException) when (File.Exists(System.IO.Path.Combine(folder, LockFile)))
            {
                // Another instance lives here.
            }
            catch (IOException)
            {
                return folder;
            }
        }
    }
}
