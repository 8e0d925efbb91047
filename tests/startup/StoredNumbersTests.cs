using Tovan.CoreDefines.Consts;
using Tovan.Engine;

namespace Tovan.Vantorra.Entry.Tests;

/// <summary>A player's own folder after the servers have numbered the players anew.</summary>
public sealed class StoredNumbersTests : FirstScene
{
    [Theory]
    [InlineData(10000001, 10000002, "{\"10000001\":1790000000000}")]
    [InlineData(10000002, 10000002, "{\"10000002\":1790000000000}")] // last time he played on another game's servers, whose numbers stay
    public void What_is_kept_by_a_players_number_follows_him(int lastUid, int uid, string marks)
    {
        Preferences.SetInt(LocalSaveConst.TmpUidKey, lastUid);
        Preferences.SetInt($"GameTimes_{lastUid}", 1);
        string friends = Path.Combine(DataFolder.Path, "ChatFriendMsg.json");
        File.WriteAllText(friends, "{\"10000002\":1790000000000}");
        File.WriteAllText(Path.Combine(DataFolder.Path, $"WeakGuideGlobalTimes_{lastUid}_.json"), "mine");

        StoredNumbers.Change(new Dictionary<int, int> { [10000001] = 10000002, [10000002] = 10000001 });

        Assert.Equal((uid, 1), (Preferences.GetInt(LocalSaveConst.TmpUidKey), Preferences.GetInt($"GameTimes_{uid}")));
        Assert.Equal(marks, File.ReadAllText(friends));
        Assert.Equal("mine", File.ReadAllText(Path.Combine(DataFolder.Path, $"WeakGuideGlobalTimes_{uid}_.json")));
    }
}
