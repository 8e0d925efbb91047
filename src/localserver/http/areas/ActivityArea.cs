using Tovan.Protocol;
using VantorraV2.Http.PeripheralSystem.Activity;
using VantorraV2.Http.PeripheralSystem.Global;

namespace Tovan.LocalServer;

/// <summary>The sign-in calendar: coins for each of seven days, then it begins anew. A day that a player stays away does not cost him anything.</summary>
internal sealed class ActivityArea(World world)
{
    private const int Calendar = 1;
    private const long DayMs = 24 * 60 * 60 * 1000;

    // As the client reads a day's status.
    private const int Later = 1;
    private const int Waits = 2;
    private const int Collected = 3;

    private static readonly int[] s_coins = [200, 300, 400, 500, 600, 800, 1500];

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
    }

    private SignInSc SignIn(HttpCall call, SignInCs request)
    {
        Account player = call.Caller;
        SignInActivityInfo calendar = CalendarOf(player);
        if (request.Id != Calendar || calendar.SignInDatas.ElementAtOrDefault(request.Index) is not { Status: Waits })
        {
            throw new Refusal(Refusal.Conflict, "There is nothing to collect on this day.", Pb.ErrorCode.ParamError);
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
                Rewards = { new Reward { ItemId = GarageArea.Coins, Num = s_coins[day] } },
            });
        }

        return calendar;
    }
}
