namespace Tovan.LocalServer;

/// <summary>Who stands where among all players.</summary>
internal static class Boards
{
    /// <summary>0 before the first match: everybody begins with some points.</summary>
    public static int RankScore(Account account) => account.Extra.MatchRating.RecordCount > 0 ? account.Profile.RankLevel.Score : 0;

    public static int StuntScore(Account account) => account.Extra.FreePlayBestScore;

    /// <summary>Gives each player's place. Those with the same score share one; 0 for whoever has none.</summary>
    public static Func<Account, int> Places(World world, Func<Account, int> score)
    {
        // SPEED: sorted once for all whom an answer names.
        int[] scores = [.. world.Accounts.Everybody.Select(score)];
        Array.Sort(scores);
        return account =>
        {
            int own = score(account);
            int above = scores.Length;
            for (int low = 0; low < above;)
            {
                int middle = (low + above) / 2;
                (low, above) = scores[middle] > own ? (low, middle) : (middle + 1, above);
            }

            return own > 0 ? 1 + scores.Length - above : 0;
        };
    }
}
