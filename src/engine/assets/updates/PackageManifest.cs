using System.Buffers;
using System.Security.Cryptography;
using System.Text.Json;

namespace Tovan.Engine;

/// <summary>Every file of one version of a package.</summary>
public sealed record PackageManifest(string Version, PackageFile[] Files)
{
    /// <summary>As large as a download may get.</summary>
    private const long LargestFile = 64 * 1024 * 1024;

    /// <summary>These belong to the program, or lead to the game before updates count. No update brings them.</summary>
    private static readonly string[] s_programsOwn =
    [
        "locations.json", "shaders/", "application/", "startup/", "scenes/Patch.xml", "scenes/Entry.xml", "texts/start.txt", "interface/theme.xml", "interface/fonts/",
    ];

    private static readonly SearchValues<char> s_pathSigns = SearchValues.Create("abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789 ._-/");

    /// <summary>Of what lies in a folder; files of the second folder go before those of the same path.</summary>
    public static PackageManifest Describe(string version, string folder, string? newer = null)
    {
        SortedDictionary<string, string> paths = new(StringComparer.Ordinal);
        foreach (string root in newer is null ? [folder] : (string[])[folder, newer])
        {
            foreach (string file in Directory.Exists(root) ? Directory.EnumerateFiles(root, "*", SearchOption.AllDirectories) : [])
            {
                string path = Path.GetRelativePath(root, file).Replace('\\', '/');
                if (!IsProgramsOwn(path) && IsPath(path))
                {
                    paths[path] = file;
                }
            }
        }

        return new PackageManifest(version, [.. paths.AsParallel().AsOrdered().Select(static p => Describe(p.Key, File.ReadAllBytes(p.Value)))]);
    }

    /// <exception cref="FormatException">It is no manifest, or one that asks for what no package may have.</exception>
    public static PackageManifest Read(ReadOnlySpan<byte> json)
    {
        PackageManifest? manifest;
        try
        {
            manifest = JsonSerializer.Deserialize<PackageManifest>(json, Json.Compact);
        }
        catch (JsonException error)
        {
            throw new FormatException($"the list of files cannot be read: {error.Message}", error);
        }

        if (manifest is not { Files: not null } || !IsVersion(manifest.Version))
        {
            throw new FormatException("the list of files is incomplete");
        }

        // One path has one file, also where a disk does not tell "Road" from "road".
        if (manifest.Files.GroupBy(static f => f?.Path, StringComparer.OrdinalIgnoreCase).FirstOrDefault(static same => same.Count() > 1) is { } twice)
        {
            throw new FormatException($"the list of files names '{twice.Key}' twice");
        }

        // Paths and hashes become names of files here, so nothing but plain names may pass.
        PackageFile? wrong = Array.Find(manifest.Files, static f => f is null || !IsPath(f.Path) || !IsHash(f.Hash) || f.Size is < 0 or > LargestFile);
        return Array.TrueForAll(manifest.Files, f => f is not null && f != wrong)
            ? manifest with { Files = Array.FindAll(manifest.Files, static f => !IsProgramsOwn(f.Path)) }
            : throw new FormatException($"the list of files holds '{wrong?.Path}'");
    }

    public static bool IsVersion(string? version) => version is { Length: > 0 and <= 64 } && !version.Contains('/') && IsPath(version);

    public static string HashOf(ReadOnlySpan<byte> bytes) => Convert.ToHexStringLower(SHA256.HashData(bytes));

    public byte[] Write() => JsonSerializer.SerializeToUtf8Bytes(this, Json.Compact);

    internal static bool IsHash(string? text) => text is { Length: 64 } && text.AsSpan().IndexOfAnyExcept("0123456789abcdef") < 0;

    private static bool IsProgramsOwn(string path) => Array.Exists(s_programsOwn, own => path.StartsWith(own, StringComparison.Ordinal));

    private static PackageFile Describe(string path, byte[] bytes) => new(path, bytes.Length, HashOf(bytes));

    private static bool IsPath(string? path) =>
        path is { Length: > 0 and <= 150 } && path.AsSpan().IndexOfAnyExcept(s_pathSigns) < 0 && Array.TrueForAll(path.Split('/'), static part => part.Trim(' ', '.').Length > 0);
}
