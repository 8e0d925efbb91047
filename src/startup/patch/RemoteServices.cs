using Tovan.Engine;

namespace Tovan.Vantorra.Patch;

/// <summary>Versions share their bundles, so those lie beside the folders of the versions; all else lies within.</summary>
public sealed class RemoteServices(string defaultBundleHostServer, string fallbackBundleHostServer, string defaultOtherHostServer, string fallbackOtherHostServer) : IRemoteServices
{
    private const string _bEX = ".bundle";

    public string GetRemoteMainURL(string fileName) => $"{(IsBundle(fileName) ? defaultBundleHostServer : defaultOtherHostServer)}/{fileName}";

    public string GetRemoteFallbackURL(string fileName) => $"{(IsBundle(fileName) ? fallbackBundleHostServer : fallbackOtherHostServer)}/{fileName}";

    private static bool IsBundle(string fileName) => Path.GetExtension(fileName) == _bEX;
}
