namespace Tovan.Vantorra.LogicDefines.Interfaces;

/// <summary>Reports what players do to the services that count it. Never put typed text or names into the properties.</summary>
public interface ISdk
{
    /// <summary>From now on events count for this player.</summary>
    void SetUid(int uid);

    /// <param name="registerType">How the new account signs in.</param>
    void TrackRegister(string registerType);

    void TrackLogin();

    void TrackCreateRoom();

    string GetAttributionId();

    /// <summary>Event names are PascalCase, keys lower snake case. Make the map anew for each event.</summary>
    void TrackEvent(string eventName, Dictionary<string, object?> properties);

    void UserSet(Dictionary<string, object?> properties);
}
