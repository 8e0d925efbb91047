/*
 * Loads the game's configuration through the real asset and kernel modules and checks that tables
 * and map files fit each other. Each test calls Load, which starts the kernel afresh, runs frames
 * until the task ends and throws whatever went wrong. Tests of broken data lay a ContentFolder
 * with their own files before loading and compare the message. The weighted draws are tested
 * without loading, from seeds alone.
 */
using cfg;
using Tovan.AssetModule;
using Tovan.Core.Utils;
using Tovan.Engine;
using Tovan.Vantorra.LogicDefines.Enums;

namespace Tovan.Vantorra.Config.Tests;

public sealed class GameplayConfigTests : FreshWorld
{
    private readonly GameplayConfig _config = new();

    [Fact]
    public void The_games_own_data_loads_at_once_and_fits_together()
    {
        // The first load stays out of the measurement, as it also pays for compiling the code on
        // its first run.
        Load();

        // The processor's time, and the quickest of several: other programs keep the machine busy meanwhile.
        double quickestMs = double.MaxValue;
        // Stops at the first load within the limit: 310, 270 and 240 ms end it after the third.
        // Only if all eight are slower does the check below fail.
        for (int i = 0; i < 8 && quickestMs > 250; i++)
        {
            // Counts the processor time of all threads in this process, so work moved to another
            // thread still counts, while mere waiting doesn't.
            TimeSpan start = Environment.CpuUsage.TotalTime;
            Load();
            quickestMs = Math.Min(quickestMs, (Environment.CpuUsage.TotalTime - start).TotalMilliseconds);
        }

        Assert.InRange(quickestMs, 0, 250);

        Tables tables = _config.Tables;
        // Except leaves the enum values that have no row. Rows beyond the enum are allowed.
        Assert.Empty(Enum.GetValues<GoodGoodMulKey>().Except(tables.GoodGoodTable.DataMap.Keys));
        Assert.Empty(Enum.GetValues<GameTipType>().Except(tables.GameTipsConfigs.DataMap.Keys));

        // A rank has its ten with a level for each of five stars; who comes into the next ten is promoted.
        Assert.Equal([.. Enumerable.Range(1, 9).SelectMany(static ten => Enumerable.Range((ten * 10) + 1, 5)), 100], tables.RankLevelConfigs.DataMap.Keys.Order());
        // Dividing by 10 finds the ten, 11 to 15 giving 1 and 100 giving 10, so a rank's name may
        // not turn up in two tens.
        Assert.All(tables.RankLevelConfigs.DataList.GroupBy(static level => level.Name), static rank => Assert.Single(rank.Select(static level => level.Id / 10).Distinct()));
        // Ids must run from 1 without a gap and in the order of the file.
        Assert.Equal(Enumerable.Range(1, tables.AvatarTable.DataList.Count), tables.AvatarTable.DataList.Select(static row => row.Id));
        Assert.All(tables.AvatarTable.DataList, static row => Assert.True(Assets.Exists(row.Path), row.Path));
        Assert.All(tables.EmojiTable.DataList, static row => Assert.True(Assets.Exists(row.ImgPath), row.ImgPath));
        // The result is dropped: the check rests on Get throwing for a group that has no row.
        Assert.All(tables.LoadingPanelConfigs.DataList.SelectMany(static row => row.TipGroups), group => tables.LoadingTipGroups.Get(group));
        Assert.All(_config.CarConfigs.DataList, car =>
        {
            // Nitro has to make the car faster than it drives without, so an equal speed fails
            // too.
            Assert.True(tables.N2OTable.Get(car.CarN2oConfigIdDefault).N2OSpeedMax > car.CarSpeed);
            tables.N2OTable.Get(car.CarN2oConfigIdFreeroam);
            // Each car needs an item that stands for it: one of type 4 whose Param is the car's
            // id.
            Assert.Contains(tables.ItemConfigs.DataList, item => item.Type == 4 && item.Param == car.Id);
            // A 0 means that the slot has no card; any other number must have its row.
            Assert.All(new[] { car.Detail1, car.Detail2, car.Detail3, car.Detail4, car.Detail5 }, card => Assert.True(card == 0 || tables.CarCardDetailsConfigs.GetOrDefault(card) is not null));
        });
        string[] hints = ["02", "03", "04_1", "04_2", "05_1", "05_2", "05_3", "05_4", "06_1", "06_2", "07", "09", "10_1", "10_2", "11", "12", "13"];
        Assert.All(hints, hint => tables.WeakGuideTable.Get("WeakGuide" + hint));

        // Steps are found by their place, and the last one leads just past the end.
        IReadOnlyList<GuideBehaviorInfo> guide = tables.NewbieGuideConfig.DataList;
        // With 10 steps, the one at place 0 must have Id 1, and a SuccessID may be 1 to 11, where
        // 11 is the end.
        Assert.All(guide, (step, place) => Assert.True(step.Id == place + 1 && step.SuccessID >= 1 && step.SuccessID <= guide.Count + 1));
        Assert.Empty(Enum.GetValues<ModMajorType>().Except(_config.CarEquipmentInfos.Values.Select(static part => part.ModMajorType)));
    }

    [Fact]
    public void Each_mode_reads_the_points_of_its_world()
    {
        Load();
        (GameMode Mode, MapId Map)[] modes =
            [(GameMode.SoloFast_Test, MapId.Test_3x3), (GameMode.Team_Desert, MapId.Desert_10x10_Test), (GameMode.RankTeam2v2Game, MapId.Desert_10x10_Formal), (GameMode.FreeRoam, MapId.FreeRoam_Formal)];
        foreach ((GameMode mode, MapId map) in modes)
        {
            GameMapConfig world = _config.GameModeConfigs[map];
            // Same compares references, so the mode must hand out the world's own object and not
            // an equal one.
            Assert.Same(world.CarPack, _config.CarPackPositions(mode));
            // The formal desert needs as many birth points as shops. The other maps must have
            // none, and a missing file counts as 0.
            Assert.Equal(_config.ShopBornPositions(mode)?.points!.Length ?? 0, map == MapId.Desert_10x10_Formal ? _config.ShopPositions(mode)!.points!.Length : 0);
            Assert.All(_config.NeutralPOIConfig(mode)!.area_list!, area =>
            {
                // An area names its points by their index in the neutral positions: with 5
                // positions, 0 to 4 are valid.
                Assert.All(area.points!, point => Assert.InRange(point, 0, _config.NeutralPositions(mode)!.points!.Length - 1));
                // The part after the colon is the id of a neutral here, although the field is
                // called Weight.
                Assert.All(area.CountRandom, kind => Assert.NotNull(_config.Tables.NeutralConfigs.GetOrDefault(kind.Weight)));
            });
        }

        Assert.NotNull(_config.RewardPointsConfig(GameMode.FreeRoam));
        // In the car packs it is the part before the colon, Data, that holds the id.
        Assert.All(_config.CarPackConfig!.car_pack_list!, pack => Assert.All(pack.CarRandomWeights, car => Assert.NotNull(_config.CarConfigs.GetOrDefault(car.Data))));
        Assert.All(_config.NeutralWayPointConfig!.Files, file => Assert.True(Assets.Exists(file)));
    }

    [Fact]
    public void Without_points_the_maps_are_empty_and_a_broken_file_is_left_out()
    {
        using ContentFolder content = new(("Assets/Vantorra/Configs/MapPoint/points_shop_mena.json", "{ broken"));
        using LogLines log = new();
        // The broken points file doesn't stop the load; the missing car table does. The maps are
        // read before it, so GameModeConfigs is filled although Load threw.
        Assert.Equal("car_configs.json is missing.", Assert.Throws<DataFormatError>(Load).Message);
        Assert.NotEmpty(_config.GameModeConfigs);
        Assert.Null(_config.ShopPositions(GameMode.RankTeam1v1Game));
        Assert.Contains(log.All, static line => line.Contains("points_shop_mena.json"));
    }

    [Fact]
    public void A_table_that_is_no_json_names_its_line()
    {
        using ContentFolder content = new(("Assets/Vantorra/Configs/Tables/Gen/car_configs.json", "[\n  { \"id\" 1 }\n]"));
        Assert.Equal("car_configs.json, line 2: '1' is invalid after a property name. Expected a ':'.", Assert.Throws<DataFormatError>(Load).Message);
    }

    [Fact]
    public void A_broken_weight_names_its_file_and_area()
    {
        using ContentFolder content = new(("Assets/Vantorra/Configs/MapPoint/CarPack_mena.poi.json", """{ "area_list": [{ "area_id": 3, "count_random": ["3-1"] }] }"""));
        // The area is named by its area_id, 3, not by its place in the list, where it is the
        // first.
        Assert.Equal("CarPack_mena.poi.json, area 3, \"count_random\": \"3-1\" must be two whole numbers with a colon between them.", Assert.Throws<DataFormatError>(Load).Message);
    }

    [Fact]
    public void Seeds_choose_by_weight_and_draw_each_entry_once()
    {
        RandomWeightData[] choices = RandomWeightData.ConvertFromStringArray(["7:1", "8:0", "9:2"]);
        Assert.Equal((9, 2), (choices[2].Data, choices[2].Weight));
        // A new seed for each draw makes the 200 results the same in every run. Entry 8 has weight
        // 0 and may never come up, while 7 and 9 both must.
        int[] drawn = [.. Enumerable.Range(1, 200).Select(seed => RandomWeightData.FRandomWeightData(new FSeed(seed), choices))];
        Assert.Equal([7, 9], drawn.Distinct().Order());

        FSeed random = new(5);
        Assert.Equal(0, RandomWeightData.FRandomWeightData(random, []));
        // Choosing from nothing gives 0 rather than an error, and the seed's counter must stand at
        // 2 afterwards. Replays from the same seed depend on such counts.
        Assert.Equal(2, random.GetRandTimes());
        List<int> left = [7, 8, 9];
        // Each call takes its result out of the list it is given, so three calls yield each number
        // once and leave the list empty.
        int[] all = [RandomWeightData.FRandomListNoRepeat(random, left), RandomWeightData.FRandomListNoRepeat(random, left), RandomWeightData.FRandomListNoRepeat(random, left)];
        Assert.Equal([7, 8, 9], all.Order());
        Assert.Empty(left);
    }

    private void Load()
    {
        // Closing first lets the same _config be registered again, as the timing loop does.
        Kernel.Inst.Close();
        AssetsManager assets = new();
        assets.SetDefaultPackage("DefaultPackage");
        Kernel.Inst.RegisterModule(assets).RegisterModule(_config);
        _config.AfterInitialize(Kernel.Inst);
        GameTask load = _config.LoadConfig();
        Assert.True(FrameLoop.RunUntil(() => load.IsDone));
        // GetResult throws the load's own exception, which lets Assert.Throws see a
        // DataFormatError directly.
        load.GetAwaiter().GetResult();
    }
}
