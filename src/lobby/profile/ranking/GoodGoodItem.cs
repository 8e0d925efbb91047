using System.Globalization;
using VantorraV2.Http.PeripheralSystem.Global;

namespace Tovan.Vantorra.GamingPeripheralSystem.GoodGood;

/// <summary>A row of the board of stunts.</summary>
public sealed class GoodGoodItem : RankingItemBase
{
    /// <summary>Large scores in thousands or millions.</summary>
    internal static string Shorten(int score) => score switch
    {
        > 1_000_000 => (score / 1_000_000f).ToString("0.0", CultureInfo.InvariantCulture) + "M",
        > 10_000 => (score / 1_000f).ToString("0.0", CultureInfo.InvariantCulture) + "K",
        _ => score.ToString(CultureInfo.InvariantCulture),
    };

    protected override string ScoreOf(RankingUserInfo data) => Shorten(data.BestScore);
}
