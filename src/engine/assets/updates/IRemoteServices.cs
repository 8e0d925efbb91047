namespace Tovan.Engine;

/// <summary>Tells where the files of a package can be downloaded.</summary>
public interface IRemoteServices
{
    string GetRemoteMainURL(string fileName);

    /// <summary>Asked when the first address gives nothing.</summary>
    string GetRemoteFallbackURL(string fileName);
}
