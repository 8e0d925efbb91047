using System.Text;

namespace Tovan.Engine;

/// <summary>An update as this machine remembers it.</summary>
/// <param name="Offer">The hash of the list by which the server has announced it.</param>
/// <param name="Manifest">Only what did not come with the program.</param>
internal sealed record KeptUpdate(string Offer, PackageManifest Manifest)
{
    /// <summary>None without such a file.</summary>
    /// <exception cref="FormatException">Something else is in there.</exception>
    public static KeptUpdate? Read(string file)
    {
        if (!File.Exists(file))
        {
            return null;
        }

        byte[] bytes = File.ReadAllBytes(file);
        int end = Math.Max(0, bytes.AsSpan().IndexOf((byte)'\n'));
        string offer = Encoding.UTF8.GetString(bytes, 0, end);
        return PackageManifest.IsHash(offer) ? new KeptUpdate(offer, PackageManifest.Read(bytes.AsSpan(end))) : throw new FormatException("it does not say which update it was");
    }

    public void Write(string file) => SafeFile.Write(file, [.. Encoding.UTF8.GetBytes(Offer + "\n"), .. Manifest.Write()], isOnDisk: true);
}
