using VantorraV2;
using VantorraV2.Http.PeripheralSystem.Global;

namespace Tovan.LocalServer;

/// <summary>What the servers know of the game's content: cars and their prices, ranks, places to start from.</summary>
internal static class GameCatalogue
{
    public const int FirstRankLevel = 11;
    public const long StartCoins = 3000;
    public const int CarsForRankedGames = 2;

    /// <summary>Owned from the first day.</summary>
    public static readonly int[] StarterCars = [1001, 1002];

    private static readonly Dictionary<int, int> CarPrices = new() { [1001] = 0, [1002] = 0, [1003] = 1500, [1004] = 4000, [1005] = 9000 };

    public static IEnumerable<int> Cars => CarPrices.Keys;

    /// <summary>None for a car that is not for sale.</summary>
    public static int? PriceOf(int car) => CarPrices.TryGetValue(car, out int price) ? price : null;

    public static CarGarageCarInfo GarageCar(int car, bool isOwned) => new()
    {
        CarId = car,
        IsOwned = isOwned,
        CoinCost = PriceOf(car) ?? 0,
        ObtainMethods = { (int)Pb.ObtainMethodType.Coin },
    };

    /// <summary>The tuning of a match that clients need to know. Ranges are metres, but for those in millimetres.</summary>
    public static ConfigForClient MatchRules(int teamSize) => new()
    {
        PlayerMaxHp = 100,
        DuelRange = 60_000,
        AIPKRange = 40_000,
        PickUpAirdropRange = 15,
        PickUpCarPackRange = 10,
        PurchaseRange = 20,
        AutoJoinPkDistance = 100,
        JoinPkMode = 1,
        ReviveCost = 100,
        FinalDuelRankScoreFin = { 10, 8, 6, 5, 4, 3, 2, 1 },
        FinalDuelRankScoreUnFin = { 3, 2, 1, 0 },
        MaxRankOneForFresh = 1,
        TeamMemberCount = teamSize,
        AirdropFlySpeed = 40,
        AirdropFallSpeed = 8,
        EmojiCdMs = 3000,
        FreeRoamMaxHangUpDurationSec = 3600,
    };

    /// <summary>Where the n-th car of a match stands before its player has moved it.</summary>
    public static RigidState StartOf(int index) => new()
    {
        Pos = new Position { X = 8 * (index % 4), Y = 1, Z = -12 * (index / 4) },
        Vel = new Velocity(),
        Rot = new Rotate { W = 1 },
        ExtraData = { 0, 0, 0, 0, 0 },
    };
}
