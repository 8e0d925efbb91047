using System.Globalization;

namespace Tovan.Voice;

/// <summary>Everybody in the player's voice room. An empty user id stands for the player.</summary>
public sealed class UserControl
{
    private readonly Dictionary<string, UserData> _userDatas = [];
    private Action<string>? _onAddUserEvent;
    private Action<string>? _onRemoveUserEvent;

    public void AddUser(string? uid)
    {
        uid = DealUserId(uid);
        if (_userDatas.ContainsKey(uid))
        {
            return;
        }

        UserData user = new();
        user.SetUid(uid);
        _userDatas.Add(uid, user);
        _onAddUserEvent?.Invoke(uid);
    }

    public void RemoveUser(string? uid)
    {
        uid = DealUserId(uid);
        if (_userDatas.Remove(uid))
        {
            _onRemoveUserEvent?.Invoke(uid);
        }
    }

    /// <summary>Only good news counts: a user who falls silent stays.</summary>
    public void UpdateAudioAvailable(string? uid, bool available)
    {
        if (available)
        {
            uid = DealUserId(uid);
            AddUser(uid);
            _userDatas[uid].SetIsAudioAvailable(true);
        }
    }

    public void UpdateAudioVolume(string? uid, uint volume) => GetUserData(DealUserId(uid))?.SetTalkingVolume(volume);

    public UserData? GetUserData(string uid) => _userDatas.GetValueOrDefault(uid);

    public UserData[] GetUserDatas() => [.. _userDatas.Values];

    /// <summary>Replaces the handler.</summary>
    public void RegisterAddUserEvent(Action<string>? callback) => _onAddUserEvent = callback;

    /// <summary>Replaces the handler.</summary>
    public void RegisterRemoveUserEvent(Action<string>? callback) => _onRemoveUserEvent = callback;

    public void Release()
    {
        _userDatas.Clear();
        _onAddUserEvent = _onRemoveUserEvent = null;
    }

    private static string DealUserId(string? uid) =>
        string.IsNullOrEmpty(uid) ? (Kernel.Inst.Account?.Uid ?? 0).ToString(CultureInfo.InvariantCulture) : uid;
}
