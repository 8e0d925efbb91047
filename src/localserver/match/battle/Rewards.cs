using cfg;
using Tovan.Vantorra.LogicDefines.Consts;
using VantorraV2.Http.PeripheralSystem.Global;

namespace Tovan.LocalServer;

/// <summary>What a battle leaves in the accounts: a record, and after ranked ones rank points and coins.</summary>
internal sealed class Rewards(Battle match)
{
    private const int FirstRankedMode = 21;
    private const int LastRankedMode = 23;
    public const int KeptRecords = 20;

    private RewardsRules Rules => match.Rules.Rewards;

    /// <summary>What is limited by the day begins anew at midnight, UTC.</summary>
    public static DayLimits LimitsOf(Account account)
    {
        int day = (int)(World.DateMs / TimeSpan.MillisecondsPerDay);
        if (account.Today?.Day != day)
        {
            account.Today = new DayLimits { Day = day };
        }

        return account.Today;
    }

    /// <summary>Once for each human, when his place is settled.</summary>
    public void Store(Driver driver, int rank)
    {
        if (!driver.IsHuman || driver.IsRewarded)
        {
            return;
        }

        driver.IsRewarded = true;
        Account account = match.World.Accounts.Get(driver.Uid);
        Account[] team = [.. match.Drivers.Where(other => other.Team == driver.Team).Select(other => match.World.Accounts.Get(other.Uid))];
        long startMs = World.DateMs - (match.NowMs - match.Shared.CreateTimestampMs);

        // Whoever had left may have driven another match meanwhile. Dates to come are those of a clock that was ahead.
        int newer = account.Records.TakeWhile(record => record.StartTimestampMs > startMs && record.StartTimestampMs <= World.DateMs).Count();
        account.Records.Insert(newer, new GameRecordInfo
        {
            GameMode = match.Mode,
            Rank = rank,
            PkWimTimes = driver.Own.TotalPkDefeatCount,
            EnterFinal = driver.ReachedFinal,
            AliveDurationSec = AliveMs(driver) / 1000,
            StartTimestampMs = startMs,
            EndTimestampMs = World.DateMs,
            TeamCount = match.Drivers.Max(static other => other.Team),
            IsWinner = rank == 1,
            Detail =
            {
                match.Drivers.Where(other => other.Team == driver.Team).Select((other, index) => new GameRecordDetailInfo
                {
                    UserInfo = team[index].Profile.Clone(),
                    PkWinTimes = other.Own.TotalPkDefeatCount,
                    AliveDurationSec = AliveMs(other) / 1000,
                    IsFriend = account.Friends.Contains(other.Uid),
                }),
            },
        });
        while (account.Records.Count > KeptRecords)
        {
            account.Records.RemoveAt(KeptRecords);
        }

        MatchRatingInfo rating = account.Extra.MatchRating;
        rating.RecordCount++;
        rating.RankOneCount += rank == 1 ? 1 : 0;
        rating.WinningStreak = rank == 1 ? rating.WinningStreak + 1 : 0;
        rating.LostStreak = rank == 1 ? 0 : rating.LostStreak + 1;
        rating.ContinuouslyNotEnterFinalCount = driver.ReachedFinal ? 0 : rating.ContinuouslyNotEnterFinalCount + 1;
        if (match.Mode is >= FirstRankedMode and <= LastRankedMode)
        {
            PayRanked(driver, account, rank);
        }

        match.World.Accounts.Keep(account);
        if (driver.HasLeft)
        {
            // He waits for it in the hall.
            GarageArea.TellCoins(match.World, account);
        }
    }

    private long AliveMs(Driver driver) => Math.Max(0, (driver.OutSinceMs > 0 ? driver.OutSinceMs : match.NowMs) - match.RaceStartMs);

    /// <summary>The share of the other teams' drivers who have lasted longer, or were faster in the last race. Nobody is his mates' rival.</summary>
    private double RivalsBefore(Driver driver)
    {
        Driver[] rivals = [.. match.Drivers.Where(other => other.Team != driver.Team)];
        int before = rivals.Count(other => driver.IsAlive
            ? other.Seat.FinalIndividualRank > 0 && other.Seat.FinalIndividualRank < driver.Seat.FinalIndividualRank
            : other.IsAlive || other.OutSinceMs > driver.OutSinceMs);
        return before / (double)Math.Max(1, rivals.Length);
    }

    private static int Entry(int[] entries, double shareBefore) => entries[(int)Math.Round(shareBefore * (entries.Length - 1))];

    private void PayRanked(Driver driver, Account account, int rank)
    {
        RankingLevelInfo level = account.Profile.RankLevel;
        DayLimits today = LimitsOf(account);
        bool hasDriven = driver.Way >= Rules.LeastWay;

        // 0 for the first, 1 for the last, however many there were; giving up counts as the last place. In a team half of all is for one's own place: one of four changes little about the team's.
        double team = driver.HasQuit ? 1 : (rank - 1) / (double)Math.Max(1, match.Drivers.Max(static other => other.Team) - 1);
        double own = match.IsTeams && !driver.HasQuit ? RivalsBefore(driver) : team;
        int Worth(int[] places) => (Entry(places, team) + Entry(places, own)) / 2;

        int score = Worth(Rules.Score);
        bool isGood = hasDriven && score >= Rules.GoodFrom;
        bool isDoubled = isGood && today.Doubled < Rules.DoubledPerDay;
        if (isDoubled)
        {
            today.Doubled++;
            score *= 2;
        }

        // So everybody comes as far as he drives well, and has to hold his own at the top.
        score -= (level.Score - Rules.LowestScore) * Rules.StakePerThousand / 1000;
        score = !hasDriven ? Math.Min(0, score)
            : isGood ? Math.Max(Rules.LeastForGood, score)
            : team + own <= 1 ? Math.Max(0, score) : score; // whoever has beaten half of the others has lost nothing

        int coins = !hasDriven ? 0 : (AliveMs(driver) >= Rules.StayedMs || (!driver.HasQuit && !driver.IsAlive) ? Rules.CoinsForStaying : 0)
            + (driver.Own.TotalPkDefeatCount * Rules.CoinsPerBeaten)
            + Worth(Rules.CoinsForPlace);
        int paid = Math.Min(coins, Rules.MostCoinsPerDay - today.Coins);
        today.Coins += paid;
        account.Extra.Coin += paid;

        level.Score = Math.Max(Rules.LowestScore, level.Score + score);
        level.Level = match.World.Catalogue.RankOf(level.Score);
        level.BestScore = Math.Max(level.BestScore, level.Score);
        level.BestLevel = Math.Max(level.BestLevel, level.Level);
        level.EfficientCount = Rules.DoubledPerDay - today.Doubled;
        if (level.Level == Const.MaxRankLevel)
        {
            foreach (CarConfig car in match.World.Catalogue.CarsFor(HowToGet.Task))
            {
                match.World.Catalogue.Give(account, car.Id);
            }
        }

        // What the hall has not shown yet, it shows together.
        int coinsBefore = account.RankingChange?.AddCoin ?? 0;
        account.RankingChange = new RankingChangeInfo
        {
            Score = level.Score,
            Level = level.Level,
            EfficientVictory = isDoubled,
            EfficientVictoryRemain = level.EfficientCount,
            IsFirstWin = rank == 1 && account.Extra.MatchRating.RankOneCount == 1,
            AddCoin = coinsBefore + paid,
            ReachedCoinLimit = paid < coins,
            IsFirstAcquire = paid > 0 && account.Extra.MatchRating.RecordCount == 1,
        };
    }
}
