namespace Tovan.Publish;

/// <summary>The source tree that this tool belongs to.</summary>
internal static class Tree
{
    public static string Find()
    {
        for (DirectoryInfo? at = new(AppContext.BaseDirectory); at is not null; at = at.Parent)
        {
            if (File.Exists(Path.Combine(at.FullName, "Vantorra.slnx")))
            {
                return at.FullName;
            }
        }

        throw new IOException("This tool runs from the game's source tree.");
    }
}
