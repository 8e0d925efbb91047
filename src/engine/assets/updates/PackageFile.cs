namespace Tovan.Engine;

/// <summary>One file of a package.</summary>
/// <param name="Path">Below the content folder, with slashes.</param>
/// <param name="Hash">SHA-256 of its bytes, in lower-case hexadecimal digits.</param>
public sealed record PackageFile(string Path, long Size, string Hash)
{
    /// <summary>What servers and the folder of updates call it. It changes with the content, so versions can share their files.</summary>
    public string BundleName => $"{Path.Replace('/', '_')}_{Hash}.bundle";
}
