using System.Text.Json;
using cfg;
using Tovan.Engine;
using Tovan.Vantorra.Config;
using Tovan.Vantorra.LogicDefines.Enums;
using VantorraV2;
using VantorraV2.Http.PeripheralSystem.Global;

namespace Tovan.LocalServer;

/// <summary>What the servers know of the game's content: cars and their prices, ranks, places to start from.</summary>
/// <remarks>They read the files themselves, since they may run before the game has loaded them, or without it.</remarks>
internal sealed class GameCatalogue
{
    public const long StartCoins = 3000;
    public const int CarsForRankedGames = 3;

    private static readonly JsonDocumentOptions TableForm = new() { CommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true };

    private readonly CarConfigs _cars = new(ReadTable("car_configs"));
    private readonly RankLevelConfigs _ranks = new(ReadTable("rank_level"));
    private readonly Dictionary<MapId, (PositionConfig Cells, BornABConfig._BornABConfigData Sides)> _starts = [];

    /// <summary>Everybody owns them from the first day.</summary>
    public IEnumerable<int> StarterCars => _cars.DataList.Where(static car => car.Price == 0 && IsForCoins(car)).Select(static car => car.Id);

    public IEnumerable<int> Cars => _cars.DataMap.Keys;

    /// <summary>None for a car that coins cannot buy.</summary>
    public int? PriceOf(int car) => _cars.GetOrDefault(car) is { } row && IsForCoins(row) ? row.Price : null;

    /// <summary>None when there is no such car.</summary>
    public CarGarageCarInfo? GarageCar(int car, bool isOwned) => _cars.GetOrDefault(car) is not { } row
        ? null
        : new CarGarageCarInfo { CarId = car, IsOwned = isOwned, CoinCost = row.Price, ObtainMethods = { row.Gettype } };

    public RankingLevelInfo FirstRank()
    {
        RankLevelInfo first = _ranks.DataList[0];
        return new RankingLevelInfo { Level = first.Id, BestLevel = first.Id, Score = first.ScoreNeed, BestScore = first.ScoreNeed, Season = 1 };
    }

    public int RankOf(int score) => (_ranks.DataList.LastOrDefault(level => level.ScoreNeed <= score) ?? _ranks.DataList[0]).Id;

    /// <summary>The tuning of a match that clients need to know. Ranges are metres, but for those in millimetres.</summary>
    public ConfigForClient MatchRules(int teamSize) => new()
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

    /// <summary>The cell of the map from which the n-th player starts who has not chosen one.</summary>
    /// <param name="side">1 or 2.</param>
    public int StartCellOf(int mode, int side, int index)
    {
        BornABConfig._BornABConfigData sides = StartsOf(mode).Sides;
        int[] cells = (side == 1 ? sides.area_a : sides.area_b)!;
        return cells[index % cells.Length];
    }

    /// <summary>A car that stands in a cell; none when the map has no such cell.</summary>
    public RigidState? StartIn(int mode, int cell)
    {
        MapPoint[] cells = StartsOf(mode).Cells.points!;
        return cell < 0 || cell >= cells.Length || cells[cell].position is not { } place
            ? null
            : new RigidState
            {
                Pos = new Position { X = place.x, Y = place.y, Z = place.z },
                Vel = new Velocity(),
                Rot = new Rotate { W = 1 },
                ExtraData = { 0, 0, 0, 0, 0 },
            };
    }

    private static bool IsForCoins(CarConfig car) => car.Gettype == (int)Pb.ObtainMethodType.Coin;

    private static JsonElement ReadTable(string name) => JsonElement.Parse(Read("tables", $"{name}.json"), TableForm);

    private static string Read(params ReadOnlySpan<string> location) =>
        File.ReadAllText(Path.Combine([Assets.ContentFolder ?? throw new IOException("The game's content is missing."), .. location]));

    private (PositionConfig Cells, BornABConfig._BornABConfigData Sides) StartsOf(int mode)
    {
        MapId map = ((GameMode)mode).ToMapId();
        if (!_starts.TryGetValue(map, out (PositionConfig Cells, BornABConfig._BornABConfigData Sides) starts))
        {
            string world = map.Keyword();
            starts = (
                Json.Read<PositionConfig>(Read("points", $"points_born_{world}.json"))!,
                Json.Read<BornABConfig>(Read("points", $"BornAB_{world}.poi.json"))!.born_pos_ab![0]);
            _starts.Add(map, starts);
        }

        return starts;
    }
}
