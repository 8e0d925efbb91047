using System.Globalization;
using System.Security.Cryptography;
using System.Text;
using Tovan.Engine;

namespace Tovan.Vantorra.Patch;

/// <summary>The code that an update brings, read once and found to be the publisher's. What is loaded are these very bytes.</summary>
public sealed class SignedCode
{
    /// <summary>Below the content folder.</summary>
    public const string Folder = "code/";

    /// <summary>A heading, the version, then the SHA-256 and the path of each file. The publisher signs these very bytes.</summary>
    public const string ListFile = Folder + "files.txt";

    public const string SignatureFile = Folder + "files.sig";

    private const string Heading = "Vantorra code";

    private readonly Dictionary<string, byte[]> _files;

    private SignedCode(long version, Dictionary<string, byte[]> files) => (Version, _files) = (version, files);

    /// <summary>Grows with each update that the publisher signs.</summary>
    public long Version { get; }

    /// <summary>By their paths, without the list itself.</summary>
    public IReadOnlyDictionary<string, byte[]> Files => _files;

    /// <exception cref="FormatException">The signed list does not name this file.</exception>
    public byte[] this[string path] => _files.GetValueOrDefault(path) ?? throw new FormatException($"{path} is missing");

    /// <param name="read">Gives the bytes of a file by its path, or null.</param>
    /// <param name="publicKey">The publisher's, as base64.</param>
    /// <exception cref="FormatException">Something is not as the publisher has signed it.</exception>
    public static SignedCode Read(Func<string, byte[]?> read, string publicKey)
    {
        if (read(ListFile) is not { } list || read(SignatureFile) is not { } signature)
        {
            throw new FormatException("it is not signed");
        }

        if (!IsSigned(list, signature, publicKey))
        {
            throw new FormatException("it is not signed with the publisher's key");
        }

        string[] lines = Encoding.UTF8.GetString(list).Split('\n');
        if (lines is not [Heading, var number, .. var rest] || !long.TryParse(number, NumberStyles.None, CultureInfo.InvariantCulture, out long version))
        {
            throw new FormatException("its list is of another kind");
        }

        Dictionary<string, byte[]> files = [];
        foreach (string line in rest)
        {
            if (line.Split(' ', 2) is not [var hash, var path])
            {
                throw new FormatException($"its list holds '{line}'");
            }

            byte[] file = read(path) ?? throw new FormatException($"{path} is missing");
            files[path] = PackageManifest.HashOf(file) == hash ? file : throw new FormatException($"{path} was changed");
        }

        return new SignedCode(version, files);
    }

    /// <summary>For the publisher: the list of these files and its signature.</summary>
    public static (byte[] List, byte[] Signature) Sign(long version, SortedDictionary<string, byte[]> files, ECDsa key)
    {
        byte[] list = Encoding.UTF8.GetBytes(string.Join('\n', [Heading, version.ToString(CultureInfo.InvariantCulture), .. files.Select(static f => $"{PackageManifest.HashOf(f.Value)} {f.Key}")]));
        return (list, key.SignData(list, HashAlgorithmName.SHA256));
    }

    private static bool IsSigned(byte[] list, byte[] signature, string publicKey)
    {
        try
        {
            using ECDsa key = ECDsa.Create();
            key.ImportSubjectPublicKeyInfo(Convert.FromBase64String(publicKey), out _);
            return key.VerifyData(list, signature, HashAlgorithmName.SHA256);
        }
        catch (CryptographicException error)
        {
            throw new FormatException($"the publisher's key cannot be read: {error.Message}", error);
        }
    }
}
