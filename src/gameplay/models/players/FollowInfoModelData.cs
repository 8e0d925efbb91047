using Tovan.Vantorra.GamePlay.Common;

namespace Tovan.Vantorra.GamePlay.Model;

/// <summary>The convoys of free roam, and what the player has to do with them.</summary>
public partial class FollowInfoModelData
{
    private const int Leader = 1;
    private const int Follower = 2;

    public bool AmIFollowedBy => MyTeam() is { } team && team.Index(MyUid) < team.MemberList.Count - 1;

    public bool AmIFollowedFrom => MyTeam() is { } team && team.Index(MyUid) > 0;

    /// <summary>The player has asked to leave his convoy: then nobody leaves him.</summary>
    public bool IsLeaving { get; set; }

    private static int MyUid => DataUtils.MyData?.Uid ?? 0;

    /// <param name="result">1 leads, 2 follows, 0 drives alone.</param>
    public bool AmIInTeam(out int result) => IsInAnyTeam(MyUid, out result);

    public bool IsInAnyTeam(int uid, out int result)
    {
        result = TeamOf(uid) is not { } team ? 0 : team.LeaderUid == uid ? Leader : Follower;
        return result != 0;
    }

    public bool IsInMyTeam(int uid)
    {
        foreach (FollowTeamInfoModelData team in TeamList)
        {
            if (team.Contains(MyUid) && team.Contains(uid))
            {
                return true;
            }
        }

        return false;
    }

    public FollowTeamInfoModelData? MyTeam() => TeamOf(MyUid);

    public FollowTeamInfoModelData? TeamOf(int uid)
    {
        foreach (FollowTeamInfoModelData team in TeamList)
        {
            if (team.Contains(uid))
            {
                return team;
            }
        }

        return null;
    }
}
