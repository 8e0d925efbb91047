using Tovan.Engine;

namespace Tovan.Vantorra.Patch;

/// <summary>Knows the files that came with the application.</summary>
public sealed class GameQueryServices : IQueryServices
{
    public bool Query(string packageName, string fileName, string fileCRC) => StreamingAssetsHelper.FileExists(packageName, fileName);
}
