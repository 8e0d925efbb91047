namespace Tovan.Vantorra.GamePlay;

/// <summary>Rank points to the level that players see.</summary>
public static class RankUtil
{
    public const int lv1 = 10;
    public const int lv2 = 20;
    public const int lv3 = 30;
    public const int lv4 = 40;
    public const int lv5 = 50;
    public const int lv10 = 100;

    private const int StepsPerTier = 5;
    private const int TopScore = 10000;
    private const int TopPlaces = 100;

    /// <summary>The points below which one has not reached the next level, from the first on.</summary>
    private static readonly int[] s_bounds =
    [
        1300, 1400, 1500, 1600, 1700,
        1900, 2100, 2300, 2500, 2700,
        3000, 3300, 3600, 3900, 4200,
        4700, 5200, 5700, 6200, 6700,
        7500, 8300, 9100, 9900, int.MaxValue,
    ];

    /// <param name="rank">The place among all players: only the first hundred reach the top.</param>
    public static int LevelId(int score, int rank)
    {
        if (score >= TopScore && rank <= TopPlaces)
        {
            return lv10;
        }

        int level = Array.FindIndex(s_bounds, bound => score < bound);
        level = level < 0 ? s_bounds.Length - 1 : level;
        return (((level / StepsPerTier) + 1) * lv1) + (level % StepsPerTier) + 1;
    }
}
