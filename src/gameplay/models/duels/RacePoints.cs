using System.Numerics;
using Tovan.Core.Utils;
using Tovan.StateSync;

namespace Tovan.Vantorra.GamePlay.Model;

/// <summary>What duels and the final race reckon alike: rows of points, seconds until the end, and the goal.</summary>
internal static class RacePoints
{
    /// <summary>Stages behind the last row have what it says.</summary>
    public static IReadOnlyList<int>? Row(IReadOnlyList<ConfigForClientPKRankScoreModelData>? rows, int row) =>
        rows is { Count: > 0 } ? rows[Math.Clamp(row, 0, rows.Count - 1)].RankScore : null;

    /// <summary>What it brings to be the next to arrive; at least a point, or nobody would try.</summary>
    public static int ForArrivingNext(IReadOnlyList<int>? finished, IReadOnlyList<int>? unfinished, int arrived) =>
        Math.Max(1, Exactly(finished, arrived) - Exactly(unfinished, arrived));

    /// <summary>Whole seconds, halves to the even one, as players read them.</summary>
    public static int SecondsUntil(long serverTimeMs) =>
        Math.Max(0, (int)MathF.Round((serverTimeMs - TimeUtil.GetServerTimestamp()) * 0.001f));

    public static Vector3 Goal(ObservableList<CheckPointModelData> checkPoints) => checkPoints.Count > 0 ? checkPoints[^1].ToVector3() : default;

    private static int Exactly(IReadOnlyList<int>? byPlace, int place) => byPlace is not null && place < byPlace.Count ? byPlace[place] : 0;
}
