namespace Tovan.Engine;

/// <summary>Where this instance of the game keeps what must outlive it. Fixed for the life of the process.</summary>
/// <remarks>Two instances on one machine get folders of their own by <c>--data FOLDER</c> or <c>VANTORRA_DATA</c>.</remarks>
public static class DataFolder
{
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
            ? System.IO.Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify), "Vantorra")
            : System.IO.Path.GetFullPath(wanted);
    }
}
