using Tovan.Core.Utils;
using Tovan.Vantorra.GamePlay.Common;
using Tovan.Vantorra.Races;
using VantorraV2;
using Vector3 = System.Numerics.Vector3;

namespace Tovan.Vantorra.GamePlay.Model;

/// <summary>A duel between two teams of a match: who races, who leads, what it would bring, and when it ends.</summary>
public partial class PKMatchInfoModelData : IPkData
{
    /// <summary>Metres by which a point may move and still count as the same one: a hundredth, and what single precision loses.</summary>
    private const float SamePlace = 0.011f;

    // SPEED: one comparison for all, so that sorting each frame allocates nothing.
    private static readonly Comparison<PKPlayerModelData> s_raceOrder = ComparePlaces;

    private int _lastcountdown;

    public Action<Pid>? OnPlayerArrived { get; set; }

    public Action<PKPlayerModelData>? OnPlayerJoinIn { get; set; }

    public Action? OnDestinationChanged { get; set; }

    public Action<PKPlayerModelData>? OnFirstPlayerArrived { get; set; }

    public bool firstPlayerArrived { get; private set; }

    public PKPlayerModelData? firstArrivedPlayer { get; private set; }

    /// <summary>In the order of the race.</summary>
    public List<PKPlayerModelData> AllPlayers { get; } = [];

    /// <summary>Filled by the team display with the viewer's side.</summary>
    public List<PKPlayerModelData> MyPlayers { get; } = [];

    public List<PKPlayerModelData> EnemyPlayers { get; } = [];

    public int MyTeamScore { get; private set; }

    public int EnemyTeamScore { get; private set; }

    public int id => Id;

    public int state => State;

    public bool isOver => State == (int)PkState.PkStateOver;

    public int targetTeam => TargetTeam;

    public int sourceTeam => SourceTeam;

    public IReadOnlyList<IPkPlayerData> targetPlayers => TargetPlayers;

    public IReadOnlyList<IPkPlayerData> sourcePlayers => SourcePlayers;

    public IPkPlayerData? targetPlayer => First(TargetPlayers);

    public IPkPlayerData? sourcePlayer => First(SourcePlayers);

    // What was there before the message that is being read.
    private List<int> playerUIds { get; } = [];

    private List<Vector3> checkPoints { get; } = [];

    public Vector3 GetTargetPos() => RacePoints.Goal(CheckPointList);

    public bool ContainsUid(int uid) => GetPkPlayer(uid) is not null;

    public bool InvolvesUid(int uid) => ContainsUid(uid);

    public bool ContainsPid(Pid pid) => HasSeat(SourcePlayers, pid) || HasSeat(TargetPlayers, pid);

    public bool ContainsTeam(int team) => team == SourceTeam || team == TargetTeam;

    public bool TryGetOpponentTeam(int team, out int opponent)
    {
        opponent = team == SourceTeam ? TargetTeam : team == TargetTeam ? SourceTeam : 0;
        return ContainsTeam(team);
    }

    public bool TryGetOpponentUid(PlayerModelData player, out int uid)
    {
        PKPlayerModelData? opponent = player.Team == SourceTeam && First(TargetPlayers) is { } target ? target
            : player.Team == TargetTeam ? First(SourcePlayers)
            : null;
        uid = opponent?.Uid ?? 0;
        return opponent is not null;
    }

    public PKPlayerModelData? GetPkPlayer(int uid) => Find(SourcePlayers, uid) ?? Find(TargetPlayers, uid);

    public int GetPlayerVirtualRank(int uid) => GetPkPlayer(uid)?.CalcRank ?? 0;

    public int GetPlayerVirtualScore(int uid) => GetPkPlayer(uid)?.CalcScore ?? 0;

    public bool GetPlayerComplete(int uid) => GetPkPlayer(uid) is { } player && player.Completed;

    public (int Source, int Target) DuelTeams() => (SourceTeam, TargetTeam);

    /// <summary>The first of each side, 0 for a side without racers.</summary>
    public (int Source, int Target) DuelUids() => (First(SourcePlayers)?.Uid ?? 0, First(TargetPlayers)?.Uid ?? 0);

    /// <summary>Zeros until somebody has arrived.</summary>
    public (int Winner, int Loser) ResultTeams() => Result<int>(SourceTeam, TargetTeam);

    /// <summary>Each side by its first racer.</summary>
    public (int Winner, int Loser) ResultUids()
    {
        (int source, int target) = DuelUids();
        return Result(source, target);
    }

    public (Pid Winner, Pid Loser) ResultPids() => Result(SeatOf(First(SourcePlayers)), SeatOf(First(TargetPlayers)));

    /// <summary>Negative when <paramref name="a"/> is ahead, by where both were when the race was last measured.</summary>
    public int SortPlayer(PKPlayerModelData a, PKPlayerModelData b) => ComparePlaces(a, b);

    /// <summary>How far he has come, 0 to 1.</summary>
    internal static float GetPlayerRacePlayerPosition(PKPlayerModelData p, in RaceCourse course) =>
        p.Completed ? 1 : DataUtils.GetPlayer(p.Uid) is { } player ? course.ProgressAt(player.Position.Position.ToVector3()) : 0;

    /// <summary>For the display, each frame of a race.</summary>
    public void UpdatePlayerScoresAndRanks()
    {
        int myTeam = DataUtils.CurPlayerData?.Team ?? 0;
        int row = (DataUtils.circleData?.Level ?? 0) - 1;
        IReadOnlyList<int>? finished = RacePoints.Row(DataUtils.configData?.PKRankScoreFin, row);
        IReadOnlyList<int>? unfinished = RacePoints.Row(DataUtils.configData?.PKRankScoreUnFin, row);
        SortAllPlayers();
        MyTeamScore = EnemyTeamScore = 0;
        for (int i = 0; i < AllPlayers.Count; i++)
        {
            // Those who have arrived come first, so a place in the list is also the place among them.
            PKPlayerModelData player = AllPlayers[i];
            bool isSettled = player.Rank > 0;
            player.CalcRank = isSettled ? player.Rank : i + 1;
            player.CalcScore = isSettled ? player.Score : RaceStanding.PointsAt(i, player.Completed, finished, unfinished);
            if (player.Team == myTeam)
            {
                MyTeamScore += player.CalcScore;
            }
            else
            {
                EnemyTeamScore += player.CalcScore;
            }
        }

        UpdateFinalCountDown();
    }

    public void GetEndScorePK(out int endScore)
    {
        int arrived = 0;
        foreach (PKPlayerModelData player in AllPlayers)
        {
            arrived += player.Completed ? 1 : 0;
        }

        // A level without a row of its own counts as the first here.
        int level = DataUtils.circleData?.Level ?? 0;
        endScore = RacePoints.ForArrivingNext(RowOrFirst(DataUtils.configData?.PKRankScoreFin, level), RowOrFirst(DataUtils.configData?.PKRankScoreUnFin, level), arrived);
    }

    /// <summary>Server time in milliseconds; it moves on until the first has arrived.</summary>
    public long GetPKStopRunningTimeMs() => (firstPlayerArrived ? FirstFinishTimeMs : TimeUtil.GetServerTimestamp()) + TeamWaitTimeMs;

    public int GetRaceCountDown() => RacePoints.SecondsUntil(GetPKStopRunningTimeMs());

    public void UpdateFinalCountDown() => _lastcountdown = RacePoints.SecondsUntil(FirstFinishTimeMs + TeamWaitTimeMs);

    public int GetFinalCountDown() => _lastcountdown;

    protected override void LogicInit() => MarkFieldListener(State);

    protected override void BeforeFromPb(PKMatchInfo message)
    {
        playerUIds.Clear();
        checkPoints.Clear();
        foreach (PKPlayerModelData player in SourcePlayers)
        {
            playerUIds.Add(player.Uid);
        }

        foreach (PKPlayerModelData player in TargetPlayers)
        {
            playerUIds.Add(player.Uid);
        }

        foreach (CheckPointModelData point in CheckPointList)
        {
            checkPoints.Add(point.ToVector3());
        }
    }

    protected override void AfterFromPb(PKMatchInfo message)
    {
        AllPlayers.Clear();
        foreach (PKPlayerModelData player in SourcePlayers)
        {
            AllPlayers.Add(player);
        }

        foreach (PKPlayerModelData player in TargetPlayers)
        {
            AllPlayers.Add(player);
        }

        SortAllPlayers();
        foreach (PKPlayerModelData player in SourcePlayers)
        {
            Announce(player);
        }

        foreach (PKPlayerModelData player in TargetPlayers)
        {
            Announce(player);
        }

        if (HasMoved())
        {
            OnDestinationChanged?.Invoke();
        }
    }

    private static int ComparePlaces(PKPlayerModelData a, PKPlayerModelData b) => StandingOf(a).CompareTo(StandingOf(b));

    private static RaceStanding StandingOf(PKPlayerModelData player) =>
        new(player.Uid, player.DistanceLeft, player.Completed ? player.CompleteDuration.Value : null, player.Rank, player.Score);

    private static PKPlayerModelData? First(IReadOnlyList<PKPlayerModelData> side) => side.Count > 0 ? side[0] : null;

    private static Pid SeatOf(PKPlayerModelData? player) => player is null ? default : new Pid(player.Team, player.Index);

    private static PKPlayerModelData? Find(IReadOnlyList<PKPlayerModelData> side, int uid)
    {
        for (int i = 0; i < side.Count; i++)
        {
            if (side[i].Uid == uid)
            {
                return side[i];
            }
        }

        return null;
    }

    private static bool HasSeat(IReadOnlyList<PKPlayerModelData> side, Pid pid)
    {
        for (int i = 0; i < side.Count; i++)
        {
            if (side[i].Team == pid.Team && side[i].Index == pid.Index)
            {
                return true;
            }
        }

        return false;
    }

    private static IReadOnlyList<int>? RowOrFirst(IReadOnlyList<ConfigForClientPKRankScoreModelData>? rows, int level) =>
        RacePoints.Row(rows, level <= (rows?.Count ?? 0) ? level - 1 : 0);

    private static bool HasArrived(IReadOnlyList<PKPlayerModelData> side)
    {
        for (int i = 0; i < side.Count; i++)
        {
            if (side[i].Completed)
            {
                return true;
            }
        }

        return false;
    }

    private (T Winner, T Loser) Result<T>(T source, T target) where T : struct =>
        WinTeamList.Contains(TargetTeam) ? (target, source)
        : WinTeamList.Contains(SourceTeam) ? (source, target)
        : HasArrived(SourcePlayers) ? (source, target)
        : HasArrived(TargetPlayers) ? (target, source)
        : default;

    private void SortAllPlayers()
    {
        // SPEED: measured once for each racer, not at each comparison.
        RaceCourse course = new(StartPoint.ToVector3(), GetTargetPos());
        foreach (PKPlayerModelData player in AllPlayers)
        {
            player.DistanceLeft = course.DistanceLeft(DataUtils.GetPlayer(player.Uid));
        }

        AllPlayers.Sort(s_raceOrder);
    }

    /// <summary>Those who were there from the start have not joined.</summary>
    private void Announce(PKPlayerModelData player)
    {
        if (playerUIds.Count > 0 && !playerUIds.Contains(player.Uid))
        {
            OnPlayerJoinIn?.Invoke(player);
        }

        if (player.Completed && !firstPlayerArrived)
        {
            firstPlayerArrived = true;
            firstArrivedPlayer = player;
            OnFirstPlayerArrived?.Invoke(player);
        }
    }

    private bool HasMoved()
    {
        if (checkPoints.Count != CheckPointList.Count)
        {
            return true;
        }

        for (int i = 0; i < checkPoints.Count; i++)
        {
            Vector3 moved = Vector3.Abs(CheckPointList[i].ToVector3() - checkPoints[i]);
            if (moved.X > SamePlace || moved.Y > SamePlace || moved.Z > SamePlace)
            {
                return true;
            }
        }

        return false;
    }
}
