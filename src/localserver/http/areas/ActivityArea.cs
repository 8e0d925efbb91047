using cfg;
using Pb;
using Tovan.Protocol;
using VantorraV2.Http.PeripheralSystem.Activity;
using VantorraV2.Http.PeripheralSystem.Global;

namespace Tovan.LocalServer;

/// <summary>
/// Presents. The sign-in calendar has coins for each of seven days, then it begins anew; the first one ends with the car that
/// the garage promises for it. A day that a player stays away does not cost him anything.
/// </summary>
internal sealed class ActivityArea(World world)
{
    private const int Calendar = 1;
    private const long DayMs = 24 * 60 * 60 * 1000;

    // As the client reads a day's status.
    private const int Later = 1;
    private const int Waits = 2;
    private const int Collected = 3;

    private static readonly int[] s_coins = [100, 150, 200, 250, 300, 400, 800];

    private const int CoinsForTheCommunity = 300;

    private static long Today => World.DateMs / DayMs;

    public void Register(HttpHandlers handlers)
    {
        handlers.On(HttpOperations.FetchSignInActivityInfo, (call, _) => new FetchSignInActivityInfoSc
        {
            ActivityInfo = CalendarOf(call.Caller),
            ZeroTimestampMs = Today * DayMs,
            ServerTimestampMs = World.DateMs,
        });
        handlers.On(HttpOperations.SignIn, SignIn);
        handlers.On(HttpOperations.FetchCommunityBindReward, static (call, _) => new FetchCommunityBindRewardSc
        {
            CanReceived = !call.Caller.HasJoinedCommunity,
            Rewards = { CoinsOf(CoinsForTheCommunity) },
        });
        handlers.On(HttpOperations.ReceiveCommunityBindReward, ReceiveCommunityBindReward);
    }

    public static Reward CoinsOf(int count) => new() { ItemId = GarageArea.Coins, Num = count };

    private ReceiveCommunityBindRewardSc ReceiveCommunityBindReward(HttpCall call, ReceiveCommunityBindRewardCs request)
    {
        Account player = call.Caller;
        if (player.HasJoinedCommunity)
        {
            return new ReceiveCommunityBindRewardSc();
        }

        player.HasJoinedCommunity = true;
        player.Extra.Coin += CoinsForTheCommunity;
        world.Accounts.Save(player);
        GarageArea.TellCoins(world, player);
        return new ReceiveCommunityBindRewardSc { Ok = true, Rewards = { CoinsOf(CoinsForTheCommunity) } };
    }

    private SignInSc SignIn(HttpCall call, SignInCs request)
    {
        Account player = call.Caller;
        SignInActivityInfo calendar = CalendarOf(player);
        if (request.Id != Calendar || calendar.SignInDatas.ElementAtOrDefault(request.Index) is not { Status: Waits })
        {
            throw new Refusal(Refusal.Conflict, "Refusal.NothingToday", ErrorCode.ParamError);
        }

        player.SignIns = request.Index + 1;
        player.LastSignInDay = (int)Today;
        if (player.SignIns == s_coins.Length)
        {
            player.CarOfCalendar = CarFor(player)?.Id ?? 0;
        }

        if (player.SignIns == s_coins.Length && player.CarOfCalendar != 0)
        {
            world.Catalogue.Give(player, player.CarOfCalendar);
        }
        else
        {
            player.Extra.Coin += s_coins[request.Index];
        }

        world.Accounts.Save(player);
        GarageArea.TellCoins(world, player);
        return new SignInSc { ActivityInfo = CalendarOf(player) };
    }

    /// <summary>None for whoever has it.</summary>
    private CarConfig? CarFor(Account player) => world.Catalogue.CarsFor(HowToGet.Activity).FirstOrDefault(car => !GameCatalogue.Owns(player, car.Id));

    private SignInActivityInfo CalendarOf(Account player)
    {
        bool hasHadToday = player.LastSignInDay == Today;
        int taken = player.SignIns == s_coins.Length && !hasHadToday ? 0 : player.SignIns;
        CarConfig? car = taken == s_coins.Length ? world.Catalogue.CarsFor(HowToGet.Activity).FirstOrDefault(car => car.Id == player.CarOfCalendar) : CarFor(player);
        SignInActivityInfo calendar = new() { ActivityId = Calendar, UnlockTimeMs = DayMs };
        for (int day = 0; day < s_coins.Length; day++)
        {
            calendar.SignInDatas.Add(new SignInData
            {
                Status = day < taken ? Collected : day == taken && !hasHadToday ? Waits : Later,
                Rewards = { car is not null && day == s_coins.Length - 1 ? new Reward { ItemId = car.Itemid, Num = 1 } : CoinsOf(s_coins[day]) },
            });
        }

        return calendar;
    }
}
