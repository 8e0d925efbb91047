namespace Tovan.Engine.Interface;

/// <summary>Where the interface's own files lie: fonts, icons, theme.</summary>
internal static class InterfaceFiles
{
    private static string? s_folder;

    public static string Folder => s_folder ??= Path.Combine(FindContent(), "interface");

    public static string Content => Path.GetDirectoryName(Folder)!;

    private static string FindContent()
    {
        for (string? at = AppContext.BaseDirectory; at is not null; at = Path.GetDirectoryName(at.TrimEnd(Path.DirectorySeparatorChar)))
        {
            string content = Path.Combine(at, "content");
            if (Directory.Exists(Path.Combine(content, "interface")))
            {
                return content;
            }
        }

        return "content";
    }
}
