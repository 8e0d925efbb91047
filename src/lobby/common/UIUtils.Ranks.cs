using cfg;
using Qavi;
using Tovan.Core.Extends;
using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Engine.Maths;
using Tovan.Vantorra.Config;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Tovan.Vantorra.GamingPeripheralSystem;

// Ranks: their names, the way to the next one, their badges, and places on a board.
public static partial class UIUtils
{
    private const string BadgeFolder = "Common/Texture/RankLevel/";

    private static readonly Colour s_unranked = Colour.Parse("#9C9C9C");

    public static string GetRankLevelName(int rankID)
    {
        if (RankLevel(rankID) is { } row)
        {
            return Texts.Of(row.Name);
        }

        Kernel.Log.Error("RankLevelConfigs.GetOrDefault({0}) is null", rankID);
        return "";
    }

    /// <summary>Points from this rank to the next; 0 for the highest.</summary>
    public static int GetRankNextLevelNeed(int level) =>
        level == Const.MaxRankLevel || RankLevel(level) is not { } row ? 0
        : level == Const.MinRanLevel ? row.NextUpgrageNeed - Const.MinRankShowingScore
        : row.NextUpgrageNeed - row.ScoreNeed;

    /// <summary>Points that were made within this rank.</summary>
    public static int GetScoreInCurLevel(int level, int score) =>
        level == Const.MaxRankLevel || RankLevel(level) is not { } row ? score
        : level == Const.MinRanLevel ? Math.Max(0, score - Const.MinRankShowingScore)
        : score - row.ScoreNeed;

    public static Sprite? GetRankLevelSmallIcon(RankLevelInfo row) => Badge(row.StarPath);

    public static Sprite? GetRankLevelSmallIcon(int level) => RankLevel(level) is { } row ? GetRankLevelSmallIcon(row) : null;

    public static Sprite? GetRankLevelBigIcon(RankLevelInfo row) => Badge(row.BigiconPath);

    public static Sprite? GetRankLevelBigIcon(int level) => RankLevel(level) is { } row ? GetRankLevelBigIcon(row) : null;

    public static GameTask<Sprite?> GetRankLevelSmallIconAsync(int rankLevelId) =>
        RankLevel(rankLevelId) is { } row ? Kernel.Inst.Assets!.LoadAsync<Sprite>($"{PictureRoot}{BadgeFolder}{row.StarPath}.png") : GameTask.FromResult<Sprite?>(null);

    /// <summary>The first three places have a picture of their own.</summary>
    public static GameTask<Sprite?> GetRankNoImageAsync(int no) =>
        no is >= 1 and <= 3 ? Kernel.Inst.Assets!.LoadAsync<Sprite>($"{PictureRoot}Ranking/Atlas/Top{no}_Rank_M.png") : GameTask.FromResult<Sprite?>(null);

    public static GameTask<Sprite?> GetRankBgImageAsync(int no) =>
        Kernel.Inst.Assets!.LoadAsync<Sprite>($"{PictureRoot}Common/Atlas/Frame{(no is >= 1 and <= 3 ? no : 4)}_Rank_L.png");

    /// <summary>A place on the board as a picture, a number, or the word for none.</summary>
    public static void SetRankNumberUI(int rankNumber, TovanImage rankNumberImage, TovanText rankNumberText)
    {
        RankNumberInfo? row = rankNumber > 0
            ? Kernel.Inst.GetModule<IGameplayConfig>()?.Tables.RankNumberConfigs.DataList.FirstOrDefault(known => known.RankNumber >= rankNumber)
            : null;
        bool hasPicture = !string.IsNullOrEmpty(row?.IconPath);
        rankNumberImage.SetActive(hasPicture);
        rankNumberText.SetActive(!hasPicture);
        rankNumberText.Colour = row is null ? s_unranked : Colour.White;
        if (hasPicture)
        {
            rankNumberImage.Sprite = Picture($"Ranking/Atlas/{row!.IconPath}.png");
            rankNumberImage.SetNativeSize();
            return;
        }

        rankNumberImage.Sprite = null;
        rankNumberText.Value = row is null ? Texts.Of("UserInformationSimplePanel.cs_3") : $"{rankNumber}";
    }

    /// <summary>Ranks below the lowest count as the lowest.</summary>
    internal static RankLevelInfo? RankLevel(int level) =>
        Kernel.Inst.GetModule<IGameplayConfig>()?.Tables.RankLevelConfigs.GetOrDefault(Math.Max(level, Const.MinRanLevel));

    internal static Sprite? Badge(string name) => Picture($"{BadgeFolder}{name}.png");
}
