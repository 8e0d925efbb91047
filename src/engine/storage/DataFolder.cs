namespace Tovan.Engine;

/// <summary>Where this instance of the game keeps what must outlive it. Fixed for the life of the process.</summary>
/// <remarks>Two instances on one machine get folders of their own by <c>--data FOLDER</c> or <c>VANTORRA_DATA</c>.</remarks>
public static class DataFolder
{
    /// <summary>The full path; the folder exists.</summary>
    public static string Path { get; } = Find();

    private static string Find()
    {
        string[] arguments = Environment.GetCommandLineArgs();
        int option = Array.IndexOf(arguments, "--data");
        string? wanted = option >= 0 && option + 1 < arguments.Length ? arguments[option + 1] : Environment.GetEnvironmentVariable("VANTORRA_DATA");
        string folder = string.IsNullOrEmpty(wanted)
            ? System.IO.Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.Create), "Vantorra")
            : System.IO.Path.GetFullPath(wanted);
        return Directory.CreateDirectory(folder).FullName;
    }
}
