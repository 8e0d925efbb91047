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

    /// <summary>Of what lies in a folder, without what no package may have.</summary>
    public static PackageManifest Describe(string version, string folder) => new(version,
    [
        .. new ContentFiles(folder).In().AsParallel().AsOrdered()
            .Where(static f => FindFault(f.Key, new FileInfo(f.Value).Length) is null)
            .Select(static f => Describe(f.Key, File.ReadAllBytes(f.Value))),
    ]);

    public static PackageFile Describe(string path, byte[] bytes) => new(path, bytes.Length, HashOf(bytes));

    /// <summary>Why no update can bring this file; none when one can.</summary>
    public static string? FindFault(string path, long size) =>
        IsProgramsOwn(path) ? "it belongs to the program, which only a new installation replaces"
        : !IsPath(path) ? "its name is too long, or has other signs than letters, digits, spaces and . _ -"
        : size > LargestFile ? $"it is larger than {LargestFile / (1024 * 1024)} MB"
        : null;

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

    private static bool IsPath(string? path) =>
        path is { Length: > 0 and <= 150 } && path.AsSpan().IndexOfAnyExcept(s_pathSigns) < 0 && Array.TrueForAll(path.Split('/'), static part => part.Trim(' ', '.').Length > 0);
}
