using System.Globalization;
using cfg;
using Tovan.Vantorra.Config;
using VantorraV2.Http.PeripheralSystem.Global;

namespace Tovan.Vantorra.GamingPeripheralSystem.Hall.PopEvents;

/// <summary>The rank that the player last knew himself to have. It outlives the game: whoever has to start it again finds his account as his matches have left it.</summary>
internal static class RankBeforeMatch
{
    private const string Key = nameof(RankBeforeMatch);

    public static void Keep(int uid, RankingLevelInfo rank) =>
        Kernel.LocalSave.SetString(Key, string.Create(CultureInfo.InvariantCulture, $"{uid} {rank.Level} {rank.Score} {rank.BestLevel}"));

    /// <param name="known">What holds when another machine was played on.</param>
    public static (int Level, int Score, int BestLevel) Of(int uid, RankingLevelInfo known)
    {
        int[] kept = [.. Kernel.LocalSave.GetString(Key).Split(' ').Select(static number => int.TryParse(number, NumberStyles.Integer, CultureInfo.InvariantCulture, out int value) ? value : -1)];
        if (kept is not [var owner, var level, var score, var best] || owner != uid)
        {
            return (known.Level, known.Score, known.BestLevel);
        }

        // The servers have moved the account's points, too.
        return (level, Kernel.Inst.GetModule<IGameplayConfig>()?.Tables.RankLevelConfigs.ScoreToday(score, level) ?? score, best);
    }
}
