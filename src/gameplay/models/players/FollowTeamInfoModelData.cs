namespace Tovan.Vantorra.GamePlay.Model;

/// <summary>A convoy: the leader, and behind him each who follows the one before.</summary>
public partial class FollowTeamInfoModelData
{
    /// <summary>0 for a convoy that has just lost everybody.</summary>
    public int LeaderUid => MemberList.ListGet(0);

    public bool Contains(int uid) => MemberList.Contains(uid);

    public bool Contains(int uid, out int index)
    {
        index = Math.Max(0, Index(uid));
        return Contains(uid);
    }

    /// <summary>-1 for somebody else.</summary>
    public int Index(int uid) => MemberList.IndexOf(uid);

    public override void Clear()
    {
        MemberList.Clear();
        base.Clear();
    }
}
