/*
 * Receives the manager's calls unchanged; Initialize is called from the manager's own
 * initialisation.
 */
namespace Tovan.Vantorra.Sdk;

/// <summary>A service behind <see cref="DataTrackManager"/>.</summary>
public interface IDataTrackSDK
{
    void Track(string name);

    void Track(string name, Dictionary<string, object?> properties);

    void Initialize();

    void SetUserInfo();
}
