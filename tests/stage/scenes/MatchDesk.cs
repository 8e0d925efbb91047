/*
 * Opens one match screen over a match state made up on the spot. Open registers the modules, loads
 * the tables, creates the controller for solo or team play and feeds it the state from MakeState
 * through the same writer and replicator types that carry snapshots. Then it opens the wanted
 * panel, or leaves it to the match where the match opens it by itself. The panel's name also
 * shapes the state, so MakeState and Open have to agree on those names.
 */
using QaviFramework;
using Tovan.Account;
using Tovan.AssetModule;
using Tovan.Core.Utils;
using Tovan.Engine;
using Tovan.StateSync;
using Tovan.Translate;
using Tovan.Vantorra.Config;
using Tovan.Vantorra.GamePlay;
using VantorraV2;

namespace Tovan.Stage.Scenes;

/// <summary>One screen of a match with its behaviour, over a match that only exists here.</summary>
/// <remarks>PANEL names the screen, MODE is the number of the game mode.</remarks>
public sealed class MatchDesk : StageScene
{
    private const int Self = 100001;
    private const int SecondsLeft = 24;

    /// <summary>
    /// Modes 22 and 23 give teams of two and four with the team controller. Any other number gives
    /// solo play.
    /// </summary>
    private static readonly int s_mode = int.Parse(Environment.GetEnvironmentVariable("MODE") ?? "21");

    public override void Build() => Open(Environment.GetEnvironmentVariable("PANEL") ?? "GameSelectBornPanel").Forget();

    private static async GameTask Open(string panel)
    {
        string language = Localisation.CurrentLanguageCode;
        AssetsManager assets = new();
        assets.SetDefaultPackage("Content");
        AccountManager account = new();
        Kernel.Inst.RegisterModule(assets).RegisterModule(account).RegisterModule(new Vantorra.Settings.ModuleSettings()).RegisterModule(new GameplayConfig()).RegisterModule(new TranslateManager()).RegisterModule(new WorldStreamer.WorldStreamer())
            .RegisterModule(new QaviManager(Vantorra.Entry.Main.GetAllQaviBinds()))
            .RegisterModule(new AudioManager.AudioManager()).RegisterModule(new Vantorra.DeviceInfo.DeviceInfoManager());
        await Kernel.Inst.RunAsync();
        await Kernel.Inst.GetModule<IGameplayConfig>()!.LoadConfig();
        await Kernel.Inst.GetModule<Vantorra.LogicDefines.Interfaces.IDeviceInfoManager>()!.CheckPerformance();
        await GameTask.Until(static () => PanelMgr.Inst.Enabled);
        // Set again after the start of the modules, so that the language asked for decides what
        // the screen shows.
        Localisation.CurrentLanguageCode = language;
        account.SetUid(Self);
        GameBaseController controller = s_mode is 22 or 23 ? new Vantorra.GamePlay.Team.GameController() : new Vantorra.GamePlay.Solo.GameController();
        controller.SetUid(Self);
        controller.Init();
        GameReplicator replicator = new();
        // The state is written as a snapshot and read back, so the controller works on a
        // replicated game and not on the objects made here.
        replicator.ApplyDiffBuffer(new StateWriter().Snapshot(MakeState(panel)));
        controller.DataManager.UpdateGameInfo(replicator.Game());
        // The loop has no body because the call itself does the work: it is repeated until it
        // reports no further update, so that the panel opens on finished data.
        while (controller.DataManager.CheckDataUpdate())
        {
        }

        // The match itself asks for start and car.
        if (panel == "GameSelectBornPanel")
        {
            // The car choice is closed so that it doesn't cover the start choice.
            Kernel.Inst.UI!.ClosePanel("GameSelectCarPanel");
        }
        else if (panel != "GameSelectCarPanel")
        {
            PanelMgr.Inst.OpenPanel(panel, panel == "GameShopPanel" ? 0 : true);
        }
    }

    private static Game MakeState(string panel)
    {
        // Has to fit the choice of controller in Open: more than one per team only for the modes
        // that get the team controller.
        int perTeam = s_mode switch { 22 => 2, 23 => 4, _ => 1 };
        // Panels whose names begin with GameSelect need the state before the match, 0; the others
        // get 2. The state ends 24 seconds from now, reckoned in milliseconds of server time.
        GameData match = new() { GameMode = s_mode, State = panel.StartsWith("GameSelect", StringComparison.Ordinal) ? 0 : 2, StateEndTimestampMs = TimeUtil.GetServerTimestamp() + (SecondsLeft * 1000), Born = new BornInfo { ConfigId = perTeam > 1 ? 7 : 0 }, ClientConfig = new ConfigForClient { ReviveCost = 200 } };
        for (int i = 0; i < 8; i++)
        {
            // Eight players are dealt out in order. In mode 23, i = 5 gives team 1 + 5 / 4 = 2 and
            // index 1 + 5 % 4 = 2. In solo play each has a team of his own and index 1.
            match.Players.Add(new Player
            {
                Uid = Self + i, Team = 1 + (i / perTeam), Index = 1 + (i % perTeam), AliveState = panel == "GameShopPanel" && i == 1 ? 2 : 1, CharacterState = 1, BornAreaType = 1, Car = new CarInfo { Id = 1001, Level = 1 },
                RobotProp = new RobotProp(), BornCarIdList = { 1001, 1012 }, BornFollowTarget = i == 1 ? Self : 0,
            });
        }

        int[] cells = [9, 15, 16, 22];
        for (int i = 0; i < cells.Length; i++)
        {
            // The four cells show different crowds: one player in the first, Self and the next
            // three in the second, nobody in the third and one in the last.
            match.Born.AreaList.Add(new BornAreaInfo { Idx = cells[i], AreaType = 1, InAreaUids = { i == 1 ? [Self, Self + 1, Self + 2, Self + 3] : i == 2 ? [] : [Self + 4 + i] } });
        }

        ShopHistoryInfo offer = new() { Uid = Self, CarList = { new CarInfo { Id = 1003, Level = 3 }, new CarInfo { Id = 1011, Level = 2 }, new CarInfo { Id = 1012, Level = 1 } } };
        return new Game { GameData = match, PrivateDataMap = new PrivateData { PlayerData = new PrivatePlayerData { Uid = Self, Gold = 450, ShopPurchaseCost = 400, TotalPkDefeatCount = 3, ShopList = { new ShopInfo { Index = 0, RefreshHistory = { offer } } } } } };
    }
}
