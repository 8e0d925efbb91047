namespace Tovan.Engine;

/// <summary>Tells which files of a package came with the application and need no download.</summary>
public interface IQueryServices
{
    /// <param name="fileName">Its <see cref="PackageFile.BundleName"/>. Safe on any thread.</param>
    bool Query(string packageName, string fileName, string fileCRC);
}
