using Tovan.Protocol;
using VantorraV2.Http.PeripheralSystem.Debug;

namespace Tovan.LocalServer;

/// <summary>What developers change about players, and nobody else.</summary>
internal sealed class DebugArea(World world)
{
    public void Register(HttpHandlers handlers)
    {
        if (!world.Options.DeveloperMode)
        {
            foreach (HttpOperation operation in HttpOperations.All.Where(static operation => operation.Area == "Debug"))
            {
                handlers.Refuse(operation, static () => new Refusal(Refusal.Forbidden, "Refusal.Developers"));
            }

            return;
        }

        handlers.On(HttpOperations.AddCoin, AddCoin);
        handlers.On(HttpOperations.UpdateRankLevel, UpdateRankLevel);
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
