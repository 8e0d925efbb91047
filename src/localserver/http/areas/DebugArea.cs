using Tovan.Protocol;
using VantorraV2.Http.PeripheralSystem.Debug;

namespace Tovan.LocalServer;

/// <summary>What developers change about players, and nobody else.</summary>
internal sealed class DebugArea(World world)
{
    public void Register(HttpHandlers handlers)
    {
        foreach (HttpOperation operation in HttpOperations.All.Where(static operation => operation.Area == "Debug"))
        {
            // A developer who changes nothing has to read it: an empty reply would say that all is done.
            handlers.Refuse(operation, () => world.Options.DeveloperMode
                ? new Refusal(Refusal.NotFound, "Refusal.NoOperation")
                : new Refusal(Refusal.Forbidden, "Refusal.Developers"));
        }

        if (world.Options.DeveloperMode)
        {
            handlers.On(HttpOperations.AddCoin, AddCoin);
            handlers.On(HttpOperations.UpdateRankLevel, UpdateRankLevel);
            handlers.On(HttpOperations.ResetSignIn, ResetSignIn);
            handlers.On(HttpOperations.ChangeSignInStartDay, ChangeSignInStartDay);
        }
    }

    private ResetSignInSc ResetSignIn(HttpCall call, ResetSignInCs request)
    {
        (call.Caller.SignIns, call.Caller.LastSignInDay) = (0, 0);
        world.Accounts.Save(call.Caller);
        return new ResetSignInSc();
    }

    /// <summary>The player's last visit lies so many days longer ago: the next reward waits for him.</summary>
    private ChangeSignInStartDaySc ChangeSignInStartDay(HttpCall call, ChangeSignInStartDayCs request)
    {
        call.Caller.LastSignInDay -= request.DeltaDay;
        world.Accounts.Save(call.Caller);
        return new ChangeSignInStartDaySc();
    }

    private AddCoinSc AddCoin(HttpCall call, AddCoinCs request)
    {
        call.Caller.Extra.Coin = Math.Max(0, call.Caller.Extra.Coin + request.Coin);
        world.Accounts.Save(call.Caller);
        GarageArea.TellCoins(world, call.Caller);
        return new AddCoinSc();
    }

    private UpdateRankLevelSc UpdateRankLevel(HttpCall call, UpdateRankLevelCs request)
    {
        Account account = request.Uid == 0 ? call.Caller : world.Accounts.Get(request.Uid);
        account.Profile.RankLevel.Score = request.RankScore;
        account.Profile.RankLevel.Level = world.Catalogue.RankOf(request.RankScore);
        account.Profile.RankLevel.BestScore = Math.Max(account.Profile.RankLevel.BestScore, request.RankScore);
        account.Profile.RankLevel.BestLevel = Math.Max(account.Profile.RankLevel.BestLevel, account.Profile.RankLevel.Level);
        world.Accounts.Save(account);
        return new UpdateRankLevelSc { RankScore = request.RankScore };
    }
}
