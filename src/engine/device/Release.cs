using System.Reflection.Metadata;
using System.Reflection.PortableExecutable;

namespace Tovan.Engine;

/// <summary>Tells the installed build from every other one: versions are written by people, who forget to.</summary>
public static class Release
{
    private const int NameLength = 12;

    private static readonly Lazy<string> s_name = new(Find);

    /// <summary>The same for each start of this installation, also while the code of an update runs.</summary>
    public static string Name => s_name.Value;

    private static string Find()
    {
        SortedDictionary<string, Guid> marks = new(StringComparer.Ordinal);
        foreach (string file in Directory.EnumerateFiles(AppContext.BaseDirectory, "*.dll"))
        {
            using FileStream stream = File.OpenRead(file);
            using PEReader reader = new(stream);
            if (reader.HasMetadata)
            {
                // The compiler's own mark of what it has written.
                MetadataReader metadata = reader.GetMetadataReader();
                marks[Path.GetFileName(file)] = metadata.GetGuid(metadata.GetModuleDefinition().Mvid);
            }
        }

        return PackageManifest.HashOf(System.Text.Encoding.UTF8.GetBytes(string.Join('\n', marks)))[..NameLength];
    }
}
