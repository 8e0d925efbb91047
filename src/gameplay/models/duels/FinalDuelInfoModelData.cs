using Tovan.Core.Utils;
using Tovan.Vantorra.GamePlay.Common;
using Tovan.Vantorra.Races;
using VantorraV2;
using Vector3 = System.Numerics.Vector3;

namespace Tovan.Vantorra.GamePlay.Model;

/// <summary>The one race that ends a match: its field, in the order of the race, and the points of each team.</summary>
public partial class FinalDuelInfoModelData
{
    private const int NoTeam = -1;

    private static readonly Comparison<PlayerModelData> s_raceOrder = ComparePlaces;

    private int _lastcountdown;

    public Action<Pid>? OnPlayerArrived { get; set; }

    /// <summary>In the order of the race.</summary>
    public List<PlayerModelData> AllPlayers { get; } = [];

    public List<PlayerModelData> MyPlayers { get; } = [];

    public List<PlayerModelData> EnemyPlayers { get; } = [];

    /// <summary>Points by team if the race ended now.</summary>
    public Dictionary<int, int> AllTeamScores { get; } = [];

    public int MyTeamScore { get; private set; }

    /// <summary>The best of the others.</summary>
    public int OpTeamScore { get; private set; }

    /// <summary>The team whose side the two lists take.</summary>
    public int CurTeam { get; private set; } = NoTeam;

    public Vector3 GetTargetPos() => RacePoints.Goal(CheckPointList);

    public bool ContainsUid(int uid)
    {
        foreach (PlayerModelData player in AllPlayers)
        {
            if (player.Uid == uid)
            {
                return true;
            }
        }

        return false;
    }

    public bool FinalDuelComplete(int uid)
    {
        foreach (FinalDuelCompletePlayerInfoModelData player in CompleteList)
        {
            if (player.Uid == uid)
            {
                return true;
            }
        }

        foreach (FinalDuelPendingPlayerInfoModelData player in PendingPlayers)
        {
            if (player.Uid == uid)
            {
                return true;
            }
        }

        return false;
    }

    /// <summary>Whether anybody in the match has his place already.</summary>
    public bool HasPlayerComplete()
    {
        foreach (PlayerModelData player in DataUtils.PlayerDatas.Values)
        {
            if (player.Rank >= 1)
            {
                return true;
            }
        }

        return false;
    }

    /// <summary>Who watches somebody else sees that player's side.</summary>
    public void UpdatePlayersMyAndEnemy()
    {
        int team = ViewedTeam();
        if (team != CurTeam)
        {
            CurTeam = team;
            Divide();
        }
    }

    public void UpdatePlayerScoresAndRanks()
    {
        SortAllPlayers();
        AllTeamScores.Clear();
        for (int i = 0; i < AllPlayers.Count; i++)
        {
            PlayerModelData player = AllPlayers[i];
            player.FinalVirtualScore = RaceStanding.PointsAt(
                i, FinalDuelComplete(player.Uid), DataUtils.configData?.FinalDuelRankScoreFin, DataUtils.configData?.FinalDuelRankScoreUnFin);
            AllTeamScores[player.Team] = AllTeamScores.GetValueOrDefault(player.Team) + player.FinalVirtualScore;
        }

        int myTeam = ViewedTeam();
        OpTeamScore = 0;
        foreach ((int team, int score) in AllTeamScores)
        {
            if (team == myTeam)
            {
                MyTeamScore = score;
            }
            else
            {
                OpTeamScore = Math.Max(OpTeamScore, score);
            }
        }

        UpdateFinalCountDown();
    }

    /// <summary>Negative when <paramref name="a"/> is ahead, by where both were when the race was last measured.</summary>
    public int SortPlayer(PlayerModelData a, PlayerModelData b) => ComparePlaces(a, b);

    /// <summary>How far he has come, 0 to 1.</summary>
    internal float GetPlayerRacePlayerPosition(PlayerModelData p, in RaceCourse course) =>
        FinalDuelComplete(p.Uid) ? 1 : course.ProgressAt(p.Position.Position.ToVector3());

    public void GetEndScorePK(out int endScore) =>
        endScore = RacePoints.ForArrivingNext(DataUtils.configData?.FinalDuelRankScoreFin, DataUtils.configData?.FinalDuelRankScoreUnFin, CompleteList.Count);

    /// <summary>Server time in milliseconds; it moves on until the first has arrived.</summary>
    public long GetFinalStopTimeMs() => (FirstFinishTimestampMs < 1 ? TimeUtil.GetServerTimestamp() : FirstFinishTimestampMs) + TeamWaitTimeMs;

    public int GetRaceCountDown() => RacePoints.SecondsUntil(GetFinalStopTimeMs());

    public void UpdateFinalCountDown() => _lastcountdown = GetRaceCountDown();

    public int GetFinalCountDown() => _lastcountdown;

    protected override void LogicInit() => MarkFieldListener(State);

    protected override void AfterFromPb(FinalDuelInfo message)
    {
        AllPlayers.Clear();
        foreach (int uid in PlayerList)
        {
            if (DataUtils.GetPlayer(uid) is { } player)
            {
                AllPlayers.Add(player);
            }
        }

        CurTeam = ViewedTeam();
        Divide();
        UpdatePlayerScoresAndRanks();
    }

    private static int ViewedTeam() => DataUtils.CurPlayerData?.Team ?? NoTeam;

    private static int ComparePlaces(PlayerModelData a, PlayerModelData b) => StandingOf(a).CompareTo(StandingOf(b));

    /// <summary>Who has arrived has his place from the server at once.</summary>
    private static RaceStanding StandingOf(PlayerModelData player) => new(player.Uid, player.DistanceLeft, Place: player.FinalIndividualRank);

    private void SortAllPlayers()
    {
        RaceCourse course = new(StartPoint.ToVector3(), GetTargetPos());
        foreach (PlayerModelData player in AllPlayers)
        {
            player.DistanceLeft = FinalDuelComplete(player.Uid) ? 0 : course.DistanceLeft(player);
        }

        AllPlayers.Sort(s_raceOrder);
    }

    private void Divide()
    {
        MyPlayers.Clear();
        EnemyPlayers.Clear();
        foreach (PlayerModelData player in AllPlayers)
        {
            (player.Team == CurTeam ? MyPlayers : EnemyPlayers).Add(player);
        }
    }
}
