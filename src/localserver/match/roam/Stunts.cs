using cfg;
using VantorraV2;
using VantorraV2.Http.PeripheralSystem.Global;

namespace Tovan.LocalServer;

/// <summary>What players score in free roam: a base that grows and multipliers for what they show, from one cycle to the next.</summary>
internal sealed class Stunts(FreeRoam match)
{
    private const int MostRecords = 100;

    /// <summary>Of the record that the hall shows; the others are kinds of stunts.</summary>
    private const int BaseScoreKey = 0;

    /// <summary>For each player what the last minute has brought, the oldest first.</summary>
    private readonly Dictionary<int, Queue<(long AtMs, int Coins)>> _paid = [];

    private RoamRules Rules => match.Rules.Roam;

    /// <summary>A new visit. Only the best run is known from earlier ones.</summary>
    public void Begin(Driver driver)
    {
        Account account = match.World.Accounts.Get(driver.Uid);
        driver.Own.EvaluationData.CurrentBestScore = account.BestRun;
        match.World.RoamRecords[driver.Uid] = new FreePlayRecordCacheInfo { Uid = driver.Uid, BestScore = account.Extra.FreePlayBestScore };
    }

    public void Report(Driver driver, IReadOnlyCollection<EvaluationRecord> records)
    {
        EvaluationInfo score = driver.Own.EvaluationData;
        if (records.Count > MostRecords || records.Any(record => !double.IsFinite(record.Score) || record.Score < 0 || record.Score > Rules.HighestCycle))
        {
            throw new Refusal(Refusal.BadRequest, "Nobody scores like this.");
        }

        foreach (EvaluationRecord record in records)
        {
            if (record.RecordType == (int)EvaluationRecordType.EvaluationRecordTypeBaseScore)
            {
                score.BaseScore = record.Score;
            }
            else if (record.ActionType == 0)
            {
                // The opening of a cycle.
                score.InCycle = true;
                score.BaseScore = 0;
                score.MultiScore = record.Score;
                score.CycleDetailMap.Clear();
            }
            else
            {
                // In the client's steps and precision: what the player has read on the road is what he gets.
                score.MultiScore = Math.Min(Rules.HighestMultiplier, (float)score.MultiScore + (float)record.Score);
                if (Enum.IsDefined((GoodGoodMulKey)record.ActionType))
                {
                    // Each kind is an entry in the state, which every step compares and every client hears.
                    Count(score.CycleDetailMap, record);
                    Count(score.DetailMap, record);
                }
            }
        }

        score.CycleLastUpdateTimestampMs = match.NowMs;
    }

    public void Finish(Driver driver)
    {
        EvaluationInfo score = driver.Own.EvaluationData;
        if (!score.InCycle)
        {
            return;
        }

        int reached = (int)Math.Min(Rules.HighestCycle, score.BaseScore * Math.Max(1, score.MultiScore));
        score.InCycle = false;
        score.CycleLastFinishTimestampMs = match.NowMs;
        score.TotalScore = (int)Math.Min(int.MaxValue, (long)score.TotalScore + reached);
        score.CurrentBestScore = Math.Max(score.CurrentBestScore, reached);

        // Results and boards compare whole visits.
        Account account = match.World.Accounts.Get(driver.Uid);
        if (score.CurrentBestScore > account.BestRun || score.TotalScore > account.Extra.FreePlayBestScore)
        {
            account.BestRun = score.CurrentBestScore;
            account.Extra.FreePlayBestScore = Math.Max(account.Extra.FreePlayBestScore, score.TotalScore);
            match.World.Accounts.Keep(account);
        }

        FreePlayRecordCacheInfo earned = match.World.RoamRecords[driver.Uid];
        earned.Score = score.TotalScore;
        earned.BestScore = account.Extra.FreePlayBestScore;
        Add(earned, BaseScoreKey, score.BaseScore);
        foreach ((int action, EvaluationDetailRecordInfo detail) in score.CycleDetailMap)
        {
            // A stunt has no points of its own: it adds a share of the base.
            Add(earned, action, score.BaseScore * detail.Score);
        }

        // By its root: few runs would else take all that the minute pays.
        Pay(driver, (int)Math.Sqrt(reached / Rules.ScorePerCoin));
    }

    private void Pay(Driver driver, int coins)
    {
        const int minuteMs = 60_000;
        if (!_paid.TryGetValue(driver.Uid, out Queue<(long AtMs, int Coins)>? paid))
        {
            _paid.Add(driver.Uid, paid = []);
        }

        while (paid.TryPeek(out (long AtMs, int Coins) oldest) && match.NowMs - oldest.AtMs >= minuteMs)
        {
            paid.Dequeue();
        }

        int left = Rules.MostCoinsPerMinute - paid.Sum(static one => one.Coins);
        if (coins < 1 || left < 1)
        {
            return;
        }

        // Never all that is left: after a great run the next one brings something as well.
        coins = Math.Min(coins, Math.Max(1, left * 3 / 4));
        paid.Enqueue((match.NowMs, coins));
        match.Pay(driver, coins, MoneyChangeReason.MoneyChangeReasonFreeRoamEvaluation);
    }

    private static void Add(FreePlayRecordCacheInfo earned, int action, double points)
    {
        int known = earned.ActionDetail.TryGetValue(action, out int before) ? before : 0;
        earned.ActionDetail[action] = (int)Math.Min(int.MaxValue, known + Math.Round(points));
    }

    private static void Count(Google.Protobuf.Collections.MapField<int, EvaluationDetailRecordInfo> details, EvaluationRecord record)
    {
        if (!details.TryGetValue(record.ActionType, out EvaluationDetailRecordInfo? detail))
        {
            details.Add(record.ActionType, detail = new EvaluationDetailRecordInfo { ActionType = record.ActionType });
        }

        detail.Score += record.Score;
        detail.Count++;
    }
}
