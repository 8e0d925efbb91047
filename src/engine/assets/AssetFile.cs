namespace Tovan.Engine;

/// <summary>Where an asset comes from: a content file, or code that makes it.</summary>
public sealed class AssetFile
{
    internal AssetFile(string location, string? path, Func<EngineObject?>? make = null)
    {
        Location = location;
        Path = path;
        Make = make;

        // An update lies under a name of its own, so the location tells what the file is.
        Extension = path is null ? "" : System.IO.Path.GetExtension(location).ToLowerInvariant();
    }

    /// <summary>The first of the locations that lead here.</summary>
    public string Location { get; }

    /// <summary>On disk; null for what code makes.</summary>
    public string? Path { get; }

    /// <summary>Lower case, with its dot.</summary>
    public string Extension { get; }

    internal Func<EngineObject?>? Make { get; }

    internal List<string> Tags { get; } = [];

    public byte[] ReadBytes() => Path is null ? [] : File.ReadAllBytes(Path);

    public string ReadText() => Path is null ? "" : File.ReadAllText(Path);
}
