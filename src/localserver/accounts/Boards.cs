namespace Tovan.LocalServer;

/// <summary>Who stands where among all players.</summary>
internal static class Boards
{
    /// <summary>0 before the first match: everybody begins with some points.</summary>
    public static int RankScore(Account account) => account.Extra.MatchRating.RecordCount > 0 ? account.Profile.RankLevel.Score : 0;

    public static int StuntScore(Account account) => account.Extra.FreePlayBestScore;

    /// <summary>Players with the same score share a place. 0 for whoever has none.</summary>
    public static int PlaceOf(World world, Account account, Func<Account, int> score) =>
        score(account) is > 0 and var own ? 1 + world.Accounts.Everybody.Count(other => score(other) > own) : 0;
}
