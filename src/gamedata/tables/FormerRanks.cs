namespace cfg;

/// <summary>Points from before the ranks were moved apart: whoever had reached a shield keeps it, and is as far from the next one as he was.</summary>
public static class FormerRanks
{
    private const int Stars = 5;

    /// <summary>Points that each shield took, Bronze II first. All but the last had five stars, equally far apart.</summary>
    private static readonly int[] s_needs = [1200, 1500, 1800, 2200, 2600, 3100, 3600, 4200, 4800, 5600];

    /// <summary>What the points are by today's table. They are former ones if the rank that was noted with them is one that only the former table gives for them.</summary>
    public static int ScoreToday(this RankLevelConfigs ranks, int score, int notedLevel)
    {
        int shield = Array.FindLastIndex(s_needs, need => need <= score);
        if (shield < 0 || ranks.GetOrDefault(notedLevel) is not { } today || today.ScoreNeed <= score)
        {
            return score;
        }

        if (shield == s_needs.Length - 1)
        {
            return today == ranks.DataList[^1] ? today.ScoreNeed : score;
        }

        int perStar = (s_needs[shield + 1] - s_needs[shield]) / Stars;
        (int star, int inStar) = Math.DivRem(score - s_needs[shield], perStar);
        return notedLevel == ((shield + 1) * 10) + star + 1
            ? today.ScoreNeed + (inStar * (today.NextUpgrageNeed - today.ScoreNeed) / perStar)
            : score;
    }
}
