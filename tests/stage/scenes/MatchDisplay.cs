/*
 * Shows the match display with its real controllers over a match written here. Build sets up a
 * plain background or the desert with a car, then Open starts the modules, sends the state from
 * Write through writer and replicator, names and places the players and waits for the display.
 * Last, Happen raises the events that belong to the moment. A moment can live in the state, in the
 * events or in both, so a new one may need a change in Write as well as in Happen.
 */
using QaviFramework;
using Tovan.AssetModule;
using Tovan.Core.Utils;
using Tovan.Engine;
using Tovan.Engine.Maths;
using Tovan.Engine.Minimap;
using Tovan.Engine.Picture;
using Tovan.StateSync;
using Tovan.Vantorra.Car;
using Tovan.Vantorra.Config;
using Tovan.Vantorra.GamePlay;
using Tovan.Vantorra.GamePlay.Common;
using Tovan.Vantorra.GamePlay.Model;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.LogicDefines.Enums;
using VantorraV2;

namespace Tovan.Stage.Scenes;

/// <summary>What the driver reads during a match, with its real code, over a car in the land.</summary>
/// <remarks>MOMENT says what happens: drive, duel, go, race, win, lose, reward, storm, last, news, result. PLAIN=1 leaves out the desert. TEAM=1 shows the display of teams, which also knows versus, board, talk and phrases.</remarks>
public sealed class MatchDisplay : StageScene
{
    private const int Self = 1;

    /// <summary>
    /// Hard cases for the labels: Arabic beside Latin script, markup with a placeholder and a
    /// character that turns the writing direction, and a name of 200 letters. Player uid takes
    /// entry uid - 1, so player 4 has the markup.
    /// </summary>
    private static readonly string[] s_names = ["Mara Lindqvist", "سالم القحطاني", "نورة", "<b>{0}</b>\u202Eevil", new string('W', 200), "سارة العتيبي", "Ines", "Anselm"];

    /// <summary>
    /// Only the presence of the variable counts, so TEAM=0 also shows the teams.
    /// </summary>
    private readonly bool _isTeam = Environment.GetEnvironmentVariable("TEAM") is not null;
    private readonly GameReplicator _replicator = new();
    private readonly StateWriter _writer = new();
    private GameBaseController _controller = null!;

    public override void Build()
    {
        // Without the desert there is still a main camera, which clears to a sandy colour, so the
        // display can be judged on an even ground.
        if (Environment.GetEnvironmentVariable("PLAIN") is not null)
        {
            Camera sand = new SceneObject("Camera") { Tag = "MainCamera" }.AddComponent<Camera>();
            sand.Clear = CameraClear.Colour;
            sand.Background = Colour.Parse("#C9A57A");
            Open(Environment.GetEnvironmentVariable("MOMENT") ?? "drive").Forget();
            return;
        }

        new Drive().Build();
        Open(Environment.GetEnvironmentVariable("MOMENT") ?? "drive").Forget();
    }

    private async GameTask Open(string moment)
    {
        string language = Localisation.CurrentLanguageCode;
        AssetsManager assets = new();
        GameplayConfig tables = new();
        Kernel.Inst.RegisterModule(assets).RegisterModule(new Account.AccountManager()).RegisterModule(tables).RegisterModule(new Translate.TranslateManager())
            .RegisterModule(new QaviManager(Vantorra.GamePlay.QaviCodeGenerated.UIBindProvider.Get().ToList()));
        assets.SetDefaultPackage("Content");
        await Kernel.Inst.RunAsync();
        await tables.LoadConfig();
        // Put back after the modules and tables are up, so that their start does not decide the
        // language.
        Localisation.CurrentLanguageCode = language;
        Kernel.Inst.Account!.SetUid(Self);

        _controller = _isTeam ? new Vantorra.GamePlay.Team.GameController() : new Vantorra.GamePlay.Solo.GameController();
        // The controller is told who plays before Init, and the state comes only after that, so
        // that the update finds a controller that knows its own player.
        _controller.SetUid(Self);
        _controller.Init();
        new SceneObject("Cars").AddComponent<CarManager>();
        Game game = Write(moment);
        // Written and read back as a snapshot, so that the display gets a replicated game as its
        // source and not the objects made in Write.
        _replicator.ApplyDiffBuffer(_writer.Snapshot(game));
        _controller.DataManager.UpdateGameInfo(_replicator.Game());
        foreach ((int uid, PlayerModelData player) in DataUtils.PlayerDatas)
        {
            player.UserInfo = new() { UserBaseInfo = new() { Nickname = s_names[(uid - 1) % s_names.Length] } };
            player.Position.Position.Copy(new System.Numerics.Vector3(0, 0, 260 - (uid * 90)));
        }

        string panel = _isTeam ? nameof(GameHUDTeamPanel) : nameof(GameHUDPanel);
        await GameTask.Until(() => PanelMgr.Inst.ActiveSelf(panel)); // the match opens it by itself
        MinimapCamera map = new SceneObject("Map eye").AddComponent<MinimapCamera>();
        // The map eye follows its own transform, so the map stays where it is and needs no car.
        map.Followed = map.Transform;
        Kernel.Event.Invoke(GameplayEvent.CreateMinimapCamera, map);
        // The event is left out when the scene has no car controller, so the display also comes up
        // without a car to read from.
        if (SceneObject.FindComponent<CarController>() is { } car)
        {
            Kernel.Event.Invoke(GameplayEvent.SETUP_CAR, car);
        }

        // Leaves the display time to take in the map and car events before the moment's own event
        // arrives.
        await GameTask.Delay(0.5);
        Happen(moment);
    }

    /// <summary>
    /// Raises what the state alone does not show. Moments without a case, such as drive and race,
    /// do nothing here, because what they show comes from Write.
    /// </summary>
    private void Happen(string moment)
    {
        PlayerModelData self = DataUtils.MyData!;
        PlayerModelData other = DataUtils.GetPlayer(2)!;
        // Null when the state holds no duel. The cases that pass it on with an exclamation mark
        // rely on Write adding a duel for the same moments, so the two lists of names have to be
        // kept in step.
        IPkData? duel = DataUtils.duelInfos.FirstOrDefault();
        switch (moment)
        {
            case "duel":
                Kernel.Event.Invoke(GameplayEvent.SHOW_PK_BANNER, self, other);
                break;
            case "go":
                Kernel.Event.Invoke(EventName.SHOW_PK_GO);
                break;
            // All three announce 300 coins and the end of the duel. What sets them apart is in the
            // state: the winning team, the player's own condition and the reward on offer.
            case "win" or "lose" or "reward":
                Kernel.Event.Invoke(NetEvent.GET_GOLD, new PushGetGold { Uid = Self, Count = 300 });
                Kernel.Event.Invoke(GameplayEvent.SHOW_PK_FINISH, duel!, self, false);
                break;
            case "versus":
                Kernel.Event.Invoke(GameplayEvent.SHOW_TEAMPK_BANNER, duel!);
                break;
            case "board" or "beaten":
                Kernel.Event.Invoke(GameplayEvent.SHOW_TEAMPK_OVER, duel!, null!);
                break;
            // Needs TEAM, since the message box belongs to the team display.
            case "phrases":
                ((GameHUDTeamPanel)PanelMgr.Inst.GetPanel<GameHUDTeamPanel>()!).UIQuickMessageBox.SetActive(true);
                break;
            case "talk":
                Kernel.Event.Invoke(GameplayEvent.SHOW_QUICK_MESSAGE, false, (1, 2, 2, QuickMessageId.CarPack, "CarPack|3|7"));
                Kernel.Event.Invoke(GameplayEvent.SHOW_QUICK_MESSAGE, false, (1, 3, 3, QuickMessageId.ResurrectMe, ""));
                Kernel.Event.Invoke(EventName.UPDATE_TEAM_MODE_SELF_DUEL_CAN_JOIN_STATUS, true);
                break;
            case "storm":
                Kernel.Event.Invoke(EventName.SHOW_CIRCLE_IN_CIRCLE_WARNING, true);
                break;
            case "last":
                Kernel.Event.Invoke(EventName.SHOW_FINAL_PREPARE);
                break;
            case "result":
                // The result comes in two panels, and the choice has to follow the same flag as
                // the controller.
                Kernel.Inst.UI!.OpenPanel(_isTeam ? PanelName.GameTeamResultPanel : PanelName.GameResultPanel, false);
                break;
            case "news":
                Kernel.Event.Invoke(EventName.SHOW_BROADCAST_DEFEAT_OTHER, (2, 3, 3, 0));
                Kernel.Event.Invoke(EventName.SHOW_BROADCAST_CHANGE_CAR, (4, 1005, 8));
                Kernel.Event.Invoke(EventName.SHOW_BROADCAST_OUT_BY_CIRCLE, 5);
                break;
        }
    }

    private Game Write(string moment)
    {
        // Read once, so that the times below keep their distances. The zone begins to contract 75
        // seconds from now and ends at 135 seconds, which leaves 60 seconds for going from radius
        // 2000 to 1200.
        long now = TimeUtil.GetServerTimestamp();
        Game game = new()
        {
            PrivateDataMap = new PrivateData { PlayerData = new PrivatePlayerData { Uid = Self, Gold = 1250, HP = 30, PkStraightWinCount = 2, TotalPkDefeatCount = 2 } },
            GameData = new GameData
            {
                GameMode = (int)(_isTeam ? GameMode.RankTeam4v4Game : GameMode.Solo_Desert),
                State = moment == "wait" ? 0 : (int)Vantorra.GamePlay.GameState.Running,
                ClientConfig = new ConfigForClient { PlayerMaxHp = 100 },
                DeadZone = new DeadZoneInfo { Level = 1, Enable = true, ContractStartTimeMs = now + 75_000, EndTimeMs = now + 135_000, PreRadius = 2000, AfterRadius = 1200, PreCenter = new(), AfterCenter = new() },
                PK = new PKInfo(),
            },
        };
        // In team play the integer division puts players 1 to 4 in team 1, as (4 + 3) / 4 = 1, and
        // 5 to 8 in team 2, as (5 + 3) / 4 = 2. Their index runs from 1 to 4 in both. Solo, the
        // team is the uid itself. Player 3 has the alive state 2 at any moment, and the player
        // himself has it for lose and beaten.
        for (int uid = 1; uid <= 8; uid++)
        {
            game.GameData.Players.Add(new Player
            {
                Uid = uid,
                Team = _isTeam ? (uid + 3) / 4 : uid,
                Index = _isTeam ? ((uid - 1) % 4) + 1 : 1,
                AliveState = uid == 3 || (uid == Self && moment is "lose" or "beaten") ? 2 : 1,
                CharacterState = moment == "race" && uid <= 2 ? (int)CharacterState.CharacterStatePkRunning : 1,
                Car = new CarInfo { Id = 1000 + uid, Level = uid },
                RobotProp = new RobotProp(),
                Rank = moment == "lose" ? 9 : 0,
            });
        }

        // The moments that need a duel. Happen takes the first duel for its events, so a moment
        // that passes one on has to be named here too.
        if (moment is "race" or "win" or "lose" or "reward" or "versus" or "board" or "beaten")
        {
            PKMatchInfo duel = new()
            {
                Id = 7, SourceTeam = 1, TargetTeam = 2, StartPoint = new Position { Z = 300 }, CheckPointList = { new CheckPoint { Id = 1, Pos = new Position { Z = -300 } } },
                State = (int)(moment == "race" ? PkState.PkStateRunning : PkState.PkStateOver),
                TeamWaitTimeMs = 30_000,
                SourcePlayers = { new PKPlayer { Uid = 1, Team = 1, Index = 1 } },
                TargetPlayers = { new PKPlayer { Uid = 2, Team = 2, Index = 1 } },
            };
            // Player 2 is on the driver's own side in team play, so player 5, the first of team 2,
            // takes his place as opponent. Player 4 joins the driver. Their times of 72 and 81
            // seconds both beat the opponent's 83, which agrees with team 1 as the winner below.
            if (_isTeam && moment != "beaten")
            {
                duel.SourcePlayers.Add(new PKPlayer { Uid = 4, Team = 1, Index = 4, Completed = true, CompleteDuration = 81_000 });
                duel.TargetPlayers[0] = new PKPlayer { Uid = 5, Team = 2, Index = 1, Completed = true, CompleteDuration = 83_000 };
                duel.SourcePlayers[0].Completed = true;
                duel.SourcePlayers[0].CompleteDuration = 72_000;
                game.GameData.ClientConfig.PKRankScoreFin.Add(new ConfigForClientPKRankScore { RankScore = { 10, 7, 5, 3 } });
            }

            // The driver is in team 1 in both kinds of play, so a 2 on this list means that he
            // lost.
            duel.WinTeamList.Add(moment is "lose" or "beaten" ? 2 : 1);
            game.GameData.PK.MatchList.Add(duel);
        }

        // The offer belongs to the duel above through PkId 7, which is why reward is also among
        // the moments that create one. Only the driver may take it, and it expires after 90
        // seconds.
        if (moment == "reward")
        {
            PKRewardInfoV2 offer = new() { Id = 3, PkId = 7, ValidUids = { Self }, ExpireTimestampMs = now + 90_000, RewardGoldPerPlayer = 300 };
            for (int i = 0; i < 3; i++)
            {
                // Steps of three give the cars 1004, 1007 and 1010, so that the three choices
                // differ.
                offer.RewardItems.Add(new PKRewardItem { Index = i, CarId = 1004 + (i * 3), ValidUids = { Self } });
            }

            game.GameData.PK.RewardListV2.Add(offer);
        }

        return game;
    }
}
