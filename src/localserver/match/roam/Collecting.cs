using Tovan.Vantorra.Config;
using VantorraV2;

namespace Tovan.LocalServer;

/// <summary>The coins that lie about in free roam: each player has his own.</summary>
internal sealed class Collecting(FreeRoam match)
{
    private readonly Dictionary<int, SyncFreeRoamRewardRsp> _laid = [];

    private RoamRules Rules => match.Rules.Roam;

    private RewardArea[] Areas => match.World.Catalogue.RoamRewards;

    /// <summary>The same again for who asks again.</summary>
    public SyncFreeRoamRewardRsp LayOut(Driver driver)
    {
        if (!_laid.TryGetValue(driver.Uid, out SyncFreeRoamRewardRsp? laid))
        {
            _laid.Add(driver.Uid, laid = new SyncFreeRoamRewardRsp { RandomSeed = match.Random.Next() });
            for (int zone = 0; zone < Areas.Length; zone++)
            {
                int line = match.Random.Next(Areas[zone].lines!.Length);
                laid.ZoneList.Add(new FreeRoamRewardZone
                {
                    ZoneId = zone,
                    LineIndex = line,
                    ReceivedList = { Enumerable.Repeat(false, Areas[zone].lines![line].points!.Length) },
                });
            }
        }

        return laid;
    }

    public void Take(Driver driver, IReadOnlyCollection<FreeRoamRewardPoint> points)
    {
        SyncFreeRoamRewardRsp laid = LayOut(driver);
        foreach (FreeRoamRewardPoint point in points)
        {
            if (point.Zone < 0 || point.Zone >= laid.ZoneList.Count || point.Index < 0 || point.Index >= laid.ZoneList[point.Zone].ReceivedList.Count)
            {
                throw new Refusal(Refusal.BadRequest, "There is no such thing.");
            }

            FreeRoamRewardZone zone = laid.ZoneList[point.Zone];
            Vector3 place = Areas[point.Zone].lines![zone.LineIndex].points![point.Index].pos;
            if (zone.ReceivedList[point.Index] || Places.Distance(place, driver.Place) > Rules.RewardRange)
            {
                throw new Refusal(Refusal.Conflict, "There is nothing to take here.");
            }
        }

        int taken = 0;
        foreach (FreeRoamRewardPoint point in points)
        {
            // One that is named twice counts once.
            taken += laid.ZoneList[point.Zone].ReceivedList[point.Index] ? 0 : 1;
            laid.ZoneList[point.Zone].ReceivedList[point.Index] = true;
        }

        match.Pay(driver, taken * Rules.RewardCoins, MoneyChangeReason.MoneyChangeReasonFreeRoamReward);
    }
}
