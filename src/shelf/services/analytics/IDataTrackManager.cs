namespace Tovan.Vantorra.Sdk;

/// <summary>Events for whichever one service is set.</summary>
public interface IDataTrackManager
{
    void Track(string name);

    void Track(string name, Dictionary<string, object?> properties);

    void SetUserInfo();
}
