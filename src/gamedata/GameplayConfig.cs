using System.Text.Json;
using cfg;
using Tovan.Core;
using Tovan.CoreDefines.Consts;
using Tovan.CoreDefines.Interfaces;
using Tovan.Engine;
using Tovan.Vantorra.LogicDefines.Enums;

namespace Tovan.Vantorra.Config;

/// <summary>Loads the game's static data once, before the game is entered: first the points of each map, then all tables.</summary>
public sealed class GameplayConfig : IModule, IGameplayConfig
{
    private const string path = "Assets/Vantorra/Configs/MapPoint/";
    private const string path2 = "Assets/Vantorra/Configs/Neutral/";
    private const string TablePath = "Assets/Vantorra/Configs/Tables/Gen/";

    private static readonly GameTask<TvException?> s_success = GameTask.FromResult<TvException?>(null);
    private static readonly JsonDocumentOptions s_tableForm = new() { CommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true, AllowDuplicateProperties = false };

    private IAssetsManager _assets = null!;

    public Dictionary<MapId, GameMapConfig> GameModeConfigs { get; } = [];

    public CarPackConfig? CarPackConfig { get; private set; }

    public NeutralConfig? NeutralConfig { get; private set; }

    public NeutralWayPointConfig? NeutralWayPointConfig { get; set; }

    public Gorge[] Gorges { get; private set; } = [];

    public Tables Tables { get; set; } = null!;

    public CarConfigs CarConfigs { get; set; } = null!;

    public RankLevelConfigs RankLevelConfigs { get; set; } = null!;

    public CarEquipmentActives CarEquipmentActives { get; set; } = null!;

    public Dictionary<int, CarEquipmentInfo> CarEquipmentInfos { get; set; } = [];

    public CarEquipmentEngines Engine { get; set; } = null!;

    public CarEquipmentTransmissions Transmission { get; set; } = null!;

    public CarEquipmentSteerings Steering { get; set; } = null!;

    public CarEquipmentSuspensions Suspension { get; set; } = null!;

    public CarEquipmentWheels Wheel { get; set; } = null!;

    public string GetModuleName() => ModuleNameConst.ConfigModuleName;

    public void OnRegister(ICore core) => core.RegisterInterface<IGameplayConfig, GameplayConfig>(this);

    public GameTask<TvException?> Initialize(ICore core) => s_success;

    public void AfterInitialize(ICore core) => _assets = core.GetModule<IAssetsManager>()!;

    public GameTask<TvException?> Start(ICore core) => s_success;

    public void AfterStart(ICore core)
    {
    }

    public void Shut(ICore core)
    {
    }

    public PositionConfig? CarPackPositions(GameMode mode) => MapOf(mode)?.CarPack;

    public PositionConfig? NeutralPositions(GameMode mode) => MapOf(mode)?.Neutral;

    public PositionConfig? ShopPositions(GameMode mode) => MapOf(mode)?.Shop;

    public ShopBornPoints? ShopBornPositions(GameMode mode) => MapOf(mode)?.ShopBornPoints;

    public PositionConfig? BornPositions(GameMode mode) => MapOf(mode)?.Born;

    public BornABConfig? BornABConfig(GameMode mode) => MapOf(mode)?.BornAB;

    public CarPackPOIConfig? CarPackPOIConfig(GameMode mode) => MapOf(mode)?.CarPackPOI;

    public NeutralPOIConfig? NeutralPOIConfig(GameMode mode) => MapOf(mode)?.NeutralPOI;

    public RewardPoints? RewardPointsConfig(GameMode mode) => MapOf(mode)?.RewardPoints;

    public async GameTask LoadConfig()
    {
        await LoadGameStaticConfig();
        LoadExcelConfig();
    }

    private static void ReadWeights(string file, POIArea[]? areas)
    {
        foreach (POIArea area in areas ?? [])
        {
            area.CountRandom = ReadWeights(file, $"area {area.area_id}", "count_random", area.count_random);
        }
    }

    private static RandomWeightData[] ReadWeights(string file, string entry, string field, string[]? texts)
    {
        try
        {
            return RandomWeightData.ConvertFromStringArray(texts ?? throw new FormatException("it is missing"));
        }
        catch (FormatException error)
        {
            throw new DataFormatError($"{file}, {entry}, \"{field}\": {error.Message}.");
        }
    }

    private GameMapConfig? MapOf(GameMode mode) => GameModeConfigs.GetValueOrDefault(mode.ToMapId());

    private async GameTask LoadGameStaticConfig()
    {
        GameModeConfigs.Clear();
        MapId[] maps = Enum.GetValues<MapId>();
        GameMapConfig[] configs = await GameTask.WhenAll(Array.ConvertAll(maps, LoadMap));
        for (int i = 0; i < maps.Length; i++)
        {
            GameModeConfigs.TryAdd(maps[i], configs[i]);
        }

        CarPackConfig = await Load<CarPackConfig>(path + "carpack.json");
        foreach (CarPackConfigData pack in CarPackConfig?.car_pack_list ?? [])
        {
            pack.CarRandomWeights = ReadWeights("carpack.json", $"pack {pack.config_id}", "car_random_weights", pack.car_random_weights);
        }

        NeutralConfig = await Load<NeutralConfig>(path + "neutral.json");
        NeutralWayPointConfig = await Load<NeutralWayPointConfig>(path2 + "neutralwaypoints.json");
        Gorges = await Load<Gorge[]>(path + "gorges.json") ?? [];
    }

    /// <summary>All files are asked for at once: each takes a frame to come.</summary>
    private async GameTask<GameMapConfig> LoadMap(MapId map)
    {
        string world = map.Keyword();
        string carPackAreas = $"CarPack_{world}.poi.json";
        string neutralAreas = $"Neutral_{world}.poi.json";
        GameTask<PositionConfig?> carPack = Load<PositionConfig>($"{path}points_car_pack_{world}.json");
        GameTask<PositionConfig?> neutral = Load<PositionConfig>($"{path}points_neutral_{world}.json");
        GameTask<PositionConfig?> shop = Load<PositionConfig>($"{path}points_shop_{world}.json");
        GameTask<PositionConfig?> born = Load<PositionConfig>($"{path}points_born_{world}.json");
        GameTask<BornABConfig?> bornAB = Load<BornABConfig>($"{path}BornAB_{world}.poi.json");
        GameTask<CarPackPOIConfig?> carPackPOI = Load<CarPackPOIConfig>(path + carPackAreas);
        GameTask<NeutralPOIConfig?> neutralPOI = Load<NeutralPOIConfig>(path + neutralAreas);
        GameTask<RewardPoints?> rewards = Load<RewardPoints>($"{path}points_rewarditem_{world}.json");
        GameTask<ShopBornPoints?>? shopBorn = map == MapId.Desert_10x10_Formal ? Load<ShopBornPoints>($"{path}points_shop_born_{world}.json") : null;
        GameMapConfig config = new()
        {
            CarPack = await carPack,
            Neutral = await neutral,
            Shop = await shop,
            Born = await born,
            BornAB = await bornAB,
            CarPackPOI = await carPackPOI,
            NeutralPOI = await neutralPOI,
            RewardPoints = await rewards,
            ShopBornPoints = shopBorn is null ? null : await shopBorn,
        };
        ReadWeights(carPackAreas, config.CarPackPOI?.area_list);
        ReadWeights(neutralAreas, config.NeutralPOI?.area_list);
        return config;
    }

    /// <summary>A map may do without any of its files.</summary>
    private async GameTask<T?> Load<T>(string location) where T : class
    {
        if (!_assets.CheckLocationValid(location))
        {
            return null;
        }

        try
        {
            return Json.Read<T>(await _assets.LoadRawFileTextAsync(location) ?? "");
        }
        catch (JsonException error)
        {
            Log.Warning($"{location} is left out, it cannot be read: {error.Message}");
            return null;
        }
    }

    private void LoadExcelConfig()
    {
        Tables = new Tables(LoadTable);
        CarConfigs = Tables.CarConfigs;
        CarEquipmentActives = Tables.CarEquipmentActives;
        Engine = Tables.CarEquipmentEngines;
        Transmission = Tables.CarEquipmentTransmissions;
        Steering = Tables.CarEquipmentSteerings;
        Suspension = Tables.CarEquipmentSuspensions;
        Wheel = Tables.CarEquipmentWheels;
        RankLevelConfigs = Tables.RankLevelConfigs;

        // Where two tables share an id, the first one tells of it.
        CarEquipmentInfos = [];
        Gather(CarEquipmentActives, static part => part.ModInfo);
        Gather(Engine, static part => part.ModInfo);
        Gather(Transmission, static part => part.ModInfo);
        Gather(Steering, static part => part.ModInfo);
        Gather(Suspension, static part => part.ModInfo);
        Gather(Wheel, static part => part.ModInfo);
    }

    private void Gather<TRow>(DataTable<int, TRow> parts, Func<TRow, CarEquipmentInfo> infoOf) where TRow : DataRowBase
    {
        foreach ((int id, TRow part) in parts.DataMap)
        {
            CarEquipmentInfos.TryAdd(id, infoOf(part));
        }
    }

    private JsonElement LoadTable(string file)
    {
        string text = _assets.LoadRawFileText($"{TablePath}{file}.json") ?? throw new DataFormatError($"{file}.json is missing.");
        try
        {
            return JsonElement.Parse(text, s_tableForm);
        }
        catch (JsonException error)
        {
            // The reader's own count of lines begins with 0 and would only confuse.
            Assets.NoteDamaged($"{file}.json, line {error.LineNumber + 1}");
            throw new DataFormatError($"{file}.json, line {error.LineNumber + 1}: {error.Message.Split(" LineNumber: ")[0]}");
        }
    }
}
