using Pb;
using Tovan.Protocol;
using VantorraV2.Http.PeripheralSystem.Activity;
using VantorraV2.Http.PeripheralSystem.Global;

namespace Tovan.LocalServer;

/// <summary>Presents. The sign-in calendar has coins for each of seven days, then it begins anew; a day that a player stays away does not cost him anything.</summary>
internal sealed class ActivityArea(World world)
{
    private const int Calendar = 1;
    private const long DayMs = 24 * 60 * 60 * 1000;

    // As the client reads a day's status.
    private const int Later = 1;
    private const int Waits = 2;
    private const int Collected = 3;

    private static readonly int[] s_coins = [200, 300, 400, 500, 600, 800, 1500];

    /// <summary>Once for each account of another house that a player ties to this one.</summary>
    private const int CoinsForAnAccount = 500;

    private const int CoinsForTheCommunity = 300;

    private static readonly ThirdParty[] s_houses = [ThirdParty.Google, ThirdParty.Apple, ThirdParty.Twitter, ThirdParty.Facebook];

    private static long Today => World.NowMs / DayMs;

    public void Register(HttpHandlers handlers)
    {
        handlers.On(HttpOperations.FetchSignInActivityInfo, static (call, _) => new FetchSignInActivityInfoSc
        {
            ActivityInfo = CalendarOf(call.Caller),
            ZeroTimestampMs = Today * DayMs,
            ServerTimestampMs = World.NowMs,
        });
        handlers.On(HttpOperations.SignIn, SignIn);
        handlers.On(HttpOperations.FetchBindThirdReward, static (_, _) => new FetchBindThirdRewardSc
        {
            Rewards = { s_houses.Select(static house => new BindReward { LoginType = (int)house, Rewards = { CoinsOf(CoinsForAnAccount) } }) },
        });
        handlers.On(HttpOperations.FetchCommunityBindReward, static (call, _) => new FetchCommunityBindRewardSc
        {
            CanReceived = !call.Caller.HasJoinedCommunity,
            Rewards = { CoinsOf(CoinsForTheCommunity) },
        });
        handlers.On(HttpOperations.ReceiveCommunityBindReward, ReceiveCommunityBindReward);
    }

    private static Reward CoinsOf(int count) => new() { ItemId = GarageArea.Coins, Num = count };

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
            throw new Refusal(Refusal.Conflict, "There is nothing to collect on this day.", ErrorCode.ParamError);
        }

        player.SignIns = request.Index + 1;
        player.LastSignInDay = (int)Today;
        player.Extra.Coin += s_coins[request.Index];
        world.Accounts.Save(player);
        GarageArea.TellCoins(world, player);
        return new SignInSc { ActivityInfo = CalendarOf(player) };
    }

    private static SignInActivityInfo CalendarOf(Account player)
    {
        bool hasHadToday = player.LastSignInDay == Today;
        int taken = player.SignIns == s_coins.Length && !hasHadToday ? 0 : player.SignIns;
        SignInActivityInfo calendar = new() { ActivityId = Calendar, UnlockTimeMs = DayMs };
        for (int day = 0; day < s_coins.Length; day++)
        {
            calendar.SignInDatas.Add(new SignInData
            {
                Status = day < taken ? Collected : day == taken && !hasHadToday ? Waits : Later,
                Rewards = { CoinsOf(s_coins[day]) },
            });
        }

        return calendar;
    }
}
