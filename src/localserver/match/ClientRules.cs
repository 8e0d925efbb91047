using cfg;
using VantorraV2;

namespace Tovan.LocalServer;

/// <summary>The numbers of a match that its clients need to know.</summary>
internal static class ClientRules
{
    /// <summary>Points differ by the circle's stage, for which there are this many rows.</summary>
    private const int Stages = 3;

    public static ConfigForClient Of(GameCatalogue catalogue)
    {
        MatchRules rules = catalogue.Rules;
        ConfigForClient told = new()
        {
            PlayerMaxHp = rules.Health,
            DuelRange = rules.Duel.Range * 1000,
            AIPKRange = rules.Duel.ComputerRange * 1000,
            PickUpCarPackRange = rules.Supply.PackRange,
            PickUpAirdropRange = rules.Supply.AirdropRange,
            PurchaseRange = rules.Gold.ShopRange,
            AirdropFlySpeed = rules.Supply.FlySpeed,
            AirdropFallSpeed = rules.Supply.FallSpeed,
            MaxRankOneForFresh = 1,
            EmojiCdMs = rules.Texts.EmojiMs,
            FreeRoamMaxHangUpDurationSec = rules.Roam.HangUpSeconds,
            TeamMemberCount = 1,
            FinalDuelRankScoreFin = { rules.Points.Arrived },
            FinalDuelRankScoreUnFin = { rules.Points.Away },
        };
        for (int i = 0; i < Stages; i++)
        {
            told.PKRankScoreFin.Add(new ConfigForClientPKRankScore { RankScore = { rules.Points.Arrived } });
            told.PKRankScoreUnFin.Add(new ConfigForClientPKRankScore { RankScore = { rules.Points.Away } });
        }

        foreach (CarShop level in catalogue.ShopLevels.Where(level => level.CarLevel <= rules.HighestCarLevel))
        {
            told.ShopItemList.Add(new ShopItemConfig
            {
                ConfigID = level.CarLevel,
                Level = level.CarLevel,
                Price = level.Cost,
                UpgradeWeight = (level.CarLevel >= rules.HighestCarLevel ? 100 : level.Ratio) * 100,
            });
        }

        return told;
    }
}
