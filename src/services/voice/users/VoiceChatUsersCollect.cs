namespace Tovan.Voice;

/// <summary>Who is near enough to be heard, and whom the player does not want to hear.</summary>
public sealed class VoiceChatUsersCollect
{
    private List<string> _rangeUsers = [];
    private List<string> _blackUsers = [];

    public List<string> RangeUsers => _rangeUsers;

    public List<string> BlackUsers => _blackUsers;

    public void Init()
    {
        _rangeUsers = [];
        _blackUsers = [];
    }

    public void Release()
    {
        _rangeUsers.Clear();
        _blackUsers.Clear();
    }

    /// <summary>Adds the users in range that are not blocked, each once.</summary>
    public void GetValidUsers(List<string>? list) => list?.AddRange(_rangeUsers.Except(_blackUsers));

    public void AddBlackUser(string uid)
    {
        if (!_blackUsers.Contains(uid))
        {
            _blackUsers.Add(uid);
        }
    }

    public void RemoveBlackUser(string uid) => _blackUsers.Remove(uid);
}
