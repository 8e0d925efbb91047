using Tovan.Vantorra.Config;
using VantorraV2;

namespace Tovan.LocalServer;

/// <summary>The coins that lie about in free roam: each player has his own, and new ones every day.</summary>
internal sealed class Collecting(FreeRoam match)
{
    private readonly Dictionary<int, (int Day, SyncFreeRoamRewardRsp Coins)> _laid = [];

    private RoamRules Rules => match.Rules.Roam;

    private RewardArea[] Areas => match.World.Catalogue.RoamRewards;

    /// <summary>The same again for who asks again, and for who comes back on the same day: without what he has taken.</summary>
    public SyncFreeRoamRewardRsp LayOut(Driver driver)
    {
        DayLimits today = Rewards.LimitsOf(match.World.Accounts.Get(driver.Uid));
        if (_laid.TryGetValue(driver.Uid, out (int Day, SyncFreeRoamRewardRsp Coins) laid) && laid.Day == today.Day)
        {
            return laid.Coins;
        }

        int seed = unchecked((driver.Uid * 397) + today.Day);
        Random luck = new(seed);
        SyncFreeRoamRewardRsp coins = new() { RandomSeed = seed };
        for (int zone = 0; zone < Areas.Length; zone++)
        {
            int line = luck.Next(Areas[zone].lines!.Length);
            long found = today.Found.TryGetValue(zone, out long bits) ? bits : 0;
            coins.ZoneList.Add(new FreeRoamRewardZone
            {
                ZoneId = zone,
                LineIndex = line,
                ReceivedList = { Enumerable.Range(0, Areas[zone].lines![line].points!.Length).Select(index => (found & (1L << index)) != 0) },
            });
        }

        _laid[driver.Uid] = (today.Day, coins);
        return coins;
    }

    public void Take(Driver driver, IReadOnlyCollection<FreeRoamRewardPoint> points)
    {
        if (!_laid.TryGetValue(driver.Uid, out (int Day, SyncFreeRoamRewardRsp Coins) known))
        {
            throw new Refusal(Refusal.Conflict, "There is nothing to take here.");
        }

        SyncFreeRoamRewardRsp laid = known.Coins;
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

        DayLimits today = Rewards.LimitsOf(match.World.Accounts.Get(driver.Uid));
        int taken = 0;
        foreach (FreeRoamRewardPoint point in points)
        {
            // One that is named twice counts once.
            taken += laid.ZoneList[point.Zone].ReceivedList[point.Index] ? 0 : 1;
            laid.ZoneList[point.Zone].ReceivedList[point.Index] = true;
            if (today.Day == known.Day) // else he has driven past midnight, and the new day's coins wait
            {
                today.Found[point.Zone] = (today.Found.TryGetValue(point.Zone, out long found) ? found : 0) | (1L << point.Index);
            }
        }

        match.Pay(driver, taken * Rules.RewardCoins, MoneyChangeReason.MoneyChangeReasonFreeRoamReward);
    }
}
