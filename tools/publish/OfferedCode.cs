using System.Globalization;
using System.Security.Cryptography;
using Tovan.Vantorra.Patch;

namespace Tovan.Publish;

/// <summary>The code in a server's folder of updates. What it replaces is kept beside that folder, so that there is a way back.</summary>
internal sealed class OfferedCode(string updates, ECDsa key)
{
    private readonly string _updates = Path.TrimEndingDirectorySeparator(Path.GetFullPath(updates));

    private string Place => Path.Combine(_updates, CodeFolder);

    private string Earlier => _updates + ".earlier";

    private static string CodeFolder => SignedCode.Folder.TrimEnd('/');

    /// <summary>Gives the version: players take only what is newer than their own.</summary>
    public long Replace(SortedDictionary<string, byte[]> files)
    {
        long version = NextVersion();
        string fresh = Write(version, files);
        if (Directory.Exists(Place))
        {
            string kept = Path.Combine(Earlier, VersionIn(_updates).ToString(CultureInfo.InvariantCulture));
            Directory.CreateDirectory(kept);
            Directory.Move(Place, Path.Combine(kept, CodeFolder));
        }

        Directory.CreateDirectory(_updates);
        Directory.Move(Path.Combine(fresh, CodeFolder), Place);
        Directory.Delete(fresh);
        return version;
    }

    /// <summary>Offers the code before this one as the newest. Where there was none, players return to the installed code.</summary>
    /// <returns>The version that is back; none for the installed code.</returns>
    public long? GoBack()
    {
        if (!Directory.Exists(Place))
        {
            throw new IOException($"There is no code in {_updates}: players have the installed one already.");
        }

        string? last = Directory.Exists(Earlier) ? Directory.EnumerateDirectories(Earlier).Max(StringComparer.Ordinal) : null;
        string? fresh = last is null ? null : Write(NextVersion(), Read(last));
        Directory.Delete(Place, recursive: true);
        if (last is null)
        {
            return null;
        }

        long version = VersionIn(last);
        Directory.Move(Path.Combine(fresh!, CodeFolder), Place);
        Directory.Delete(fresh!);
        Directory.Delete(last, recursive: true);
        return version;
    }

    /// <summary>Beside the old one first: a game that starts right now must not find half of it.</summary>
    private string Write(long version, SortedDictionary<string, byte[]> files)
    {
        string fresh = _updates + ".new";
        if (Directory.Exists(fresh))
        {
            Directory.Delete(fresh, recursive: true);
        }

        (byte[] list, byte[] signature) = SignedCode.Sign(version, files, key);
        foreach ((string path, byte[] file) in files.Append(new(SignedCode.ListFile, list)).Append(new(SignedCode.SignatureFile, signature)))
        {
            string place = Path.Combine(fresh, path);
            Directory.CreateDirectory(Path.GetDirectoryName(place)!);
            File.WriteAllBytes(place, file);
        }

        return fresh;
    }

    /// <summary>The time of day, unless this clock was wrong before.</summary>
    private long NextVersion() => Math.Max(
        long.Parse(DateTime.UtcNow.ToString("yyyyMMddHHmmss", CultureInfo.InvariantCulture), CultureInfo.InvariantCulture),
        Directory.Exists(Place) ? VersionIn(_updates) + 1 : 0);

    private long VersionIn(string folder) => ReadSigned(folder).Version;

    private SortedDictionary<string, byte[]> Read(string folder) => new(ReadSigned(folder).Files.ToDictionary(), StringComparer.Ordinal);

    private SignedCode ReadSigned(string folder)
    {
        try
        {
            return SignedCode.Read(path => Path.Combine(folder, path) is var file && File.Exists(file) ? File.ReadAllBytes(file) : null, PublisherKey.PublicHalfOf(key));
        }
        catch (FormatException error)
        {
            throw new FormatException($"The code in {folder} is not as this key has signed it: {error.Message}.", error);
        }
    }
}
