using System.Globalization;
using VantorraV2.Http.PeripheralSystem.Global;

namespace Tovan.Vantorra.GamingPeripheralSystem.Hall.PopEvents;

/// <summary>The rank with which the player went into his last ranked match. It outlives the game: whoever has to start it again finds his account as the match has left it.</summary>
internal static class RankBeforeMatch
{
    private const string Key = nameof(RankBeforeMatch);

    public static void Keep(int uid, RankingLevelInfo rank) => Kernel.LocalSave.SetString(Key, string.Create(CultureInfo.InvariantCulture, $"{uid} {rank.Level} {rank.Score}"));

    /// <param name="known">What holds when another machine was played on.</param>
    public static (int Level, int Score) Of(int uid, RankingLevelInfo known) =>
        Kernel.LocalSave.GetString(Key).Split(' ') is [var owner, var level, var score] && owner == uid.ToString(CultureInfo.InvariantCulture)
        && int.TryParse(level, NumberStyles.Integer, CultureInfo.InvariantCulture, out int lastLevel) && int.TryParse(score, NumberStyles.Integer, CultureInfo.InvariantCulture, out int lastScore)
            ? (lastLevel, lastScore)
            : (known.Level, known.Score);
}
