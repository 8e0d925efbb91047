namespace Tovan.CoreDefines.Interfaces;

/// <summary>Who is signed in, and on which device.</summary>
public interface IAccount
{
    int Uid { get; }

    string? UidStr { get; }

    string? Sid { get; }

    /// <summary>The id under which analytics know this player.</summary>
    string? dictinct_id { get; }

    void SetUid(int uid);

    void SetSid(string? sid);

    void Setdictinct_id(string? dictinct_id);

    string GetDeviceUniqueIdentifier();
}
