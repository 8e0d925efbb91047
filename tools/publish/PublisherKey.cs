using System.Security.Cryptography;
using Tovan.Engine;

namespace Tovan.Publish;

/// <summary>The publisher's key pair, which lies in a file that only he can read.</summary>
internal sealed class PublisherKey : IDisposable
{
    private PublisherKey(ECDsa pair) => Pair = pair;

    public ECDsa Pair { get; }

    /// <summary>Makes the pair at the first time, and says where its public half belongs.</summary>
    public static PublisherKey Open(string file, string source)
    {
        string path = Path.GetFullPath(file);
        if (path.StartsWith(source + Path.DirectorySeparatorChar, StringComparison.Ordinal))
        {
            throw new IOException("The private key must not lie in the source tree: whoever reads that could sign as you.");
        }

        ECDsa pair = ECDsa.Create(ECCurve.NamedCurves.nistP256);
        if (File.Exists(path))
        {
            try
            {
                pair.ImportFromPem(File.ReadAllText(path));
                return new PublisherKey(pair);
            }
            catch (ArgumentException error)
            {
                throw new IOException($"{path} holds no private key: {error.Message}", error);
            }
        }

        SafeFile.Write(path, pair.ExportPkcs8PrivateKeyPem(), isOnDisk: true);
        throw new IOException($"""
            A new private key lies in {path}. Put its public half into content/application/*.properties:

            update.key = {PublicHalfOf(pair)}

            Players who have a build with this line take the code that you sign. Release one, keep a copy of its program folder, and call this again.
            """);
    }

    /// <summary>As the application properties name it.</summary>
    public static string PublicHalfOf(ECDsa pair) => Convert.ToBase64String(pair.ExportSubjectPublicKeyInfo());

    public void Dispose() => Pair.Dispose();
}
