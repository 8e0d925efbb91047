/*
 * Runs a match in one process by playing the servers' part. Build picks the place and starts Open,
 * which starts the kernel, moves map points in front of the car, fills the state and loads the
 * world. Only then does a Ticker call Tick each frame, which moves the clock, updates the
 * controller and plays out the chosen moment. The match state lives in _state, and a change to it
 * reaches the game only through Send, which passes on the difference from the last sent copy. Only
 * the other drivers' positions in the moment "names" go round that path.
 */
using System.Globalization;
using QaviFramework;
using SceneToolkit;
using Tovan.Account;
using Tovan.AssetModule;
using Tovan.CoreDefines.Interfaces;
using Tovan.Engine;
using Tovan.Engine.Picture;
using Tovan.PerformanceMoniter;
using Tovan.StateSync;
using Tovan.Translate;
using Tovan.Vantorra.Car;
using Tovan.Vantorra.Config;
using Tovan.Vantorra.DeviceInfo;
using Tovan.Vantorra.FoliageRenderSystem;
using Tovan.Vantorra.GamePlay;
using Tovan.Vantorra.GamePlay.Common;
using Tovan.Vantorra.GamePlay.Model;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.LogicDefines.Enums;
using Tovan.Vantorra.Navigation;
using Tovan.Vantorra.Settings;
using Tovan.Vantorra.World;
using VantorraV2;
using DataManager = Tovan.Vantorra.GamePlay.DataManager;
using Solo = Tovan.Vantorra.GamePlay.Solo;
using Team = Tovan.Vantorra.GamePlay.Team;
using Vector3 = System.Numerics.Vector3;
using ViewManager = Tovan.Vantorra.GamePlay.ViewManager;

namespace Tovan.Stage.Scenes;

/// <summary>A match with the player's real car and no servers: the scene writes the state that they would send.</summary>
/// <remarks>MOMENT says what lies ahead: smash, pack, fall, airdrop, shop, goal, storm, nitro, names. TEAM=1: the second of the four drivers is a team mate, and speaks, MATE=metres to him. GOAL=metres, below 0 behind the car. PLACE="x z heading", CAR=1010. Drive with --keys "w@150-600". FINE is the frame from which all is drawn: before it a blurred picture saves time. It need not be set for those of --shots. FILM="start dunes" films drives instead: see <see cref="Film"/>.</remarks>
public sealed class MatchTrack : StageScene
{
    private const int Self = 100001;
    /// <summary>
    /// Must stay Self + 1, the id that Write gives the second driver, because the goal and the
    /// quick message refer to him by it.
    /// </summary>
    private const int Rival = 100002;

    private static readonly float s_goalMetres = float.Parse(Environment.GetEnvironmentVariable("GOAL") ?? "420", CultureInfo.InvariantCulture);
    private static readonly string s_moment = Environment.GetEnvironmentVariable("MOMENT") ?? "smash";

    /// <summary>
    /// The presence of TEAM decides, not its value: TEAM=0 also gives the mode of four against
    /// four.
    /// </summary>
    private static readonly GameMode s_mode = Environment.GetEnvironmentVariable("TEAM") is null ? GameMode.RankTeam1v1Game : GameMode.RankTeam4v4Game;

    /// <summary>To the second driver; negative is behind.</summary>
    private static readonly float s_mateMetres = float.Parse(Environment.GetEnvironmentVariable("MATE") ?? "26");

    private static readonly int s_car = int.Parse(Environment.GetEnvironmentVariable("CAR") ?? "1001");

    private static readonly int s_fineFrom = int.Parse(Environment.GetEnvironmentVariable("FINE") ?? "0");

    private readonly GameReplicator _replicator = new();
    private readonly StateWriter _writer = new();
    private readonly Game _state = new() { GameData = new GameData(), PrivateDataMap = new PrivateData { PlayerData = new PrivatePlayerData { Uid = Self, Gold = 100 } } };
    /// <summary>
    /// The state as of the last Send, or null before the first one, which must therefore be a whole
    /// snapshot.
    /// </summary>
    private Game? _sent;
    private Offline _controller = null!;
    private Vector3 _start;
    private Vector3 _ahead;
    /// <summary>
    /// A fixed beginning makes the match time depend only on the summed frame times, not on the day
    /// of the run.
    /// </summary>
    private readonly long _beginMs = new DateTimeOffset(2026, 3, 1, 12, 0, 0, TimeSpan.Zero).ToUnixTimeMilliseconds();
    /// <summary>
    /// Stays 0 while Open loads, since only Tick adds to it, so loading uses up no match time.
    /// </summary>
    private double _seconds;
    /// <summary>
    /// Raised before each use, so no two told positions carry the same number; the first one sent
    /// carries 2.
    /// </summary>
    private int _told = 1;

    /// <summary>None before the scene is loaded.</summary>
    public static MatchTrack Playing { get; private set; } = null!;

    private long NowMs => _beginMs + (long)(_seconds * 1000);

    /// <summary>The storm stands around a place.</summary>
    public void SetStorm(Vector3 centre, float radius)
    {
        // Both circles get the same centre and radius, so there is no way for the storm to go from
        // one to the other. Send needs the controller that Open makes, so this can't be called as
        // soon as Playing is set.
        DeadZoneInfo storm = _state.GameData.DeadZone;
        storm.PreCenter = storm.AfterCenter = ToState(centre);
        storm.PreRadius = storm.AfterRadius = radius;
        Send();
    }

    /// <summary>There is no end to it, however long a film takes.</summary>
    public void Prolong()
    {
        // Ten hours after the beginning, in place of the 320 seconds that Write grants.
        _state.GameData.StateEndTimestampMs = _beginMs + 36_000_000;
        Send();
    }

    public override void Build()
    {
        Playing = this;
        // Set before Open, so that whatever reads the clock during loading already finds the time
        // of the match.
        Clock.SetUtc(NowMs);
        float[] place = [.. (Environment.GetEnvironmentVariable("PLACE") ?? "-1400 1500 60").Split(' ').Select(float.Parse)];
        (float sine, float cosine) = MathF.SinCos(place[2] * MathF.PI / 180);
        // The heading is in degrees from +Z towards +X: 0 looks along +Z, 90 along +X, and the
        // default 60 gives about (0.87, 0, 0.5).
        _ahead = new Vector3(sine, 0, cosine);
        _start = OnGround(new Vector3(place[0], 0, place[1]));
        // Not awaited: Build returns while loading goes on, and frames may pass before the match
        // begins.
        Open().Forget();
    }

    /// <summary>
    /// Replaces whatever height comes in, so a caller that wants to be above the ground must add
    /// that afterwards.
    /// </summary>
    private static Vector3 OnGround(Vector3 at) => at with { Y = WorldLand.Land.SurfaceAt(at.X, at.Z) };

    private static Position ToState(Vector3 at) => new() { X = at.X, Y = at.Y, Z = at.Z };

    /// <param name="metres">Along the road that the car is on at first.</param>
    private Vector3 Ahead(float metres, float aside = 0) => OnGround(_start + (_ahead * metres) + (new Vector3(_ahead.Z, 0, -_ahead.X) * aside));

    /// <summary>
    /// The steps depend on each other. Tables must be loaded before their points are moved, the
    /// state must be sent before MyData is read for the ground, and the world must stand before the
    /// controller begins.
    /// </summary>
    private async GameTask Open()
    {
        // Remembered here and put back once the modules are up, so that the language set before
        // the start wins over whatever they choose.
        string language = Localisation.CurrentLanguageCode;
        SceneObject.Instantiate(Assets.Load<SceneObject>("global/Global")!);
        AssetsManager assets = new();
        assets.SetDefaultPackage("DefaultPackage");
        GameplayConfig tables = new();
        DeviceInfoManager device = new();
        Kernel.Inst.RegisterModule(assets).RegisterModule(new AccountManager()).RegisterModule(tables).RegisterModule(new TranslateManager())
            .RegisterModule(new PerformanceManager()).RegisterModule(new WorldStreamer.WorldStreamer()).RegisterModule(new NavigationManager()).RegisterModule(new FoliageRenderSystem()).RegisterModule(new LogicInteractiveEnvironment()).RegisterModule(new ModuleSettings()).RegisterModule(device)
            .RegisterModule(new QaviManager(Vantorra.Entry.Main.GetAllQaviBinds()));
        await Kernel.Inst.RunAsync();
        await tables.LoadConfig();
        await device.CheckPerformance();
        await GameTask.Until(static () => PanelMgr.Inst.Enabled);
        Localisation.CurrentLanguageCode = language;
        Kernel.Inst.Account!.SetUid(Self);
        PutThings(tables);
        // Made after the kernel has run and the player's id is set, so its two start-up steps are
        // called by hand here instead of through RegisterModule.
        LogicGamePlay module = new() { GameMode = s_mode };
        module.OnRegister(Kernel.Inst);
        module.AfterInitialize(Kernel.Inst);
        _controller = new Offline();
        _controller.SetUid(Self);
        _controller.Init();
        Write();
        Send();
        // Takes the last part of the path, so "a/b/Name" loads "Name". Additive loading keeps this
        // scene's own objects alive.
        await Engine.Scenes.Load(_controller.GetSceneNameByMapId(s_mode).Split('/')[^1], SceneLoadMode.Additive);
        await WorldPreparation.LoadGround(s_mode.ToMapId(), _controller.DataManager.MyData, default);
        await Kernel.Inst.GetModule<IWorldStreamer>()!.PreloadOnPositionOffAllStreamers(_start);
        await WorldPreparation.LoadPlants(s_mode.ToMapId(), default);
        await PlayManager.Ins!.LoadViewDependency();
        Kernel.Event.Invoke(EventName.LEAVE_MAIN_SCENE);
        ChosenGraphics.Set(ChosenGraphics.Wanted);
        _controller.Begin();
        // Comes last because Tick uses the controller and the views at once; an earlier Ticker
        // would run them half loaded.
        new SceneObject("Clock").AddComponent<Ticker>().Tick = Tick;
    }

    /// <summary>What the map has at other places stands before the car.</summary>
    private void PutThings(GameplayConfig tables)
    {
        MapPoint[] things = tables.NeutralPositions(s_mode)!.points!;
        for (int i = 0; i < things.Length; i++)
        {
            // Things for "smash" stand in three lanes, 7 metres apart, one every 5 metres: number
            // 0 at 40 metres in lane -7, number 1 at 45 in the middle, number 59 at 335 in lane 7.
            // The rest, and in other moments all of them, go to a far row one metre apart. The
            // points are changed in place, so their order and count stay as loaded.
            Put(things[i], s_moment == "smash" && i < 60 ? Ahead(40 + (i * 5), ((i % 3) - 1) * 7) : new Vector3(4000 + i, 0, 4000));
        }

        // These three are moved whatever the moment is, so packs and the shop are within reach in
        // each run.
        Put(tables.CarPackPositions(s_mode)!.points![0], Ahead(90, 4));
        Put(tables.CarPackPositions(s_mode)!.points![1], Ahead(160, -12));
        Put(tables.ShopPositions(s_mode)!.points![0], Ahead(70, -10));

        static void Put(MapPoint point, Vector3 at) => point.position = new PointV3 { x = at.X, y = at.Y, z = at.Z };
    }

    /// <summary>
    /// Fills the state for the first snapshot but doesn't send it. It appends to lists, so a second
    /// call would double the drivers and flags.
    /// </summary>
    private void Write()
    {
        GameData match = _state.GameData;
        match.GameMode = (int)s_mode;
        // The match waits at first; Tick sets it running after one second, when the views have had
        // frames to settle in.
        match.State = (int)Vantorra.GamePlay.GameState.Waiting;
        match.StateEndTimestampMs = NowMs + 320_000;
        match.ClientConfig = new ConfigForClient { PlayerMaxHp = 100, DuelRange = 120_000, PickUpCarPackRange = 40, PickUpAirdropRange = 50, PurchaseRange = 30, AirdropFlySpeed = 60, AirdropFallSpeed = 60, TeamMemberCount = 1 };
        match.DeadZone = new DeadZoneInfo { Level = 1, Enable = true, PreRadius = 2300, AfterRadius = 2300, PreCenter = ToState(_start), AfterCenter = ToState(_start), DamagePerSecond = 2 };
        match.PK = new PKInfo();
        match.NeutralRandSeed = 5;
        // One flag per thing, all untouched. The list must be long enough for each NeutralIndex
        // that Answer sets.
        match.NeutralStateList.Add(new bool[400]);
        // The second entry is the one that Begin raises to 110 for "fall"; "pack" has that number
        // from the start.
        match.CarPackStateList.Add(s_moment == "pack" ? [7, 110] : [0, 100]);
        for (int i = 0; i < 4; i++)
        {
            // The ids run from Self to Self + 3. In the team mode i / 2 gives teams 1, 1, 2, 2, so
            // the second driver is a mate; otherwise each driver has his own team from 1 to 4.
            // Index goes 1, 2, 1, 2. Only the first driver takes the car from CAR; the others get
            // 1002 to 1004.
            match.Players.Add(new Player { Uid = Self + i, Team = s_mode == GameMode.RankTeam4v4Game ? 1 + (i / 2) : 1 + i, Index = 1 + (i % 2), OnlineState = 1, AliveState = 1, CharacterState = 1, Car = new CarInfo { Id = i == 0 ? s_car : 1001 + i, Level = 1 }, RobotProp = new RobotProp() });
        }

        for (int i = 1; i < 4; i++)
        {
            _state.PrivateDataMap.PlayersInSight[Self + i] = new SightData { PrivateData = new PrivatePlayerData { Uid = Self + i } };
        }

        // The car starts one metre above the ground. A turn about Y is written with half the
        // heading: 60 degrees give Y = sin 30 = 0.5 and W = cos 30, about 0.87.
        _state.PrivateDataMap.PlayerData.RigidState = new RigidState { Pos = ToState(_start + Vector3.UnitY), Rot = new Rotate { Y = MathF.Sin(MathF.Atan2(_ahead.X, _ahead.Z) / 2), W = MathF.Cos(MathF.Atan2(_ahead.X, _ahead.Z) / 2) } };
    }

    private void Send()
    {
        // The first call sends everything, later ones only what differs from _sent.
        _replicator.ApplyDiffBuffer(_sent is null ? _writer.Snapshot(_state) : _writer.Diff(_sent, _state));
        // A clone is needed because _state goes on being changed in place; with the same object on
        // both sides, the next difference would be empty.
        _sent = _state.Clone();
        _controller.DataManager.UpdateGameInfo(_replicator.Game());
    }

    private void Tick(float dt)
    {
        double before = _seconds;
        _seconds += dt;
        // The clock moves before the controller is updated, so the frame's logic sees the new
        // time.
        Clock.SetUtc(NowMs);
        if (Camera.Main is { } eye)
        {
            eye.RenderScale = Shots.Frame < s_fineFrom && !Shots.IsNear ? 0.05f : 0;
        }

        _controller.OnUpdate(dt);
        // True only in the frame that crosses the mark, for example from 0.99 to 1.01 seconds, so
        // the step runs once however long frames are. The marks at 4 and 5 seconds below work
        // alike.
        if (before < 1 && _seconds >= 1)
        {
            _state.GameData.State = (int)Vantorra.GamePlay.GameState.Running;
            PlayManager.Ins!.waitingFinish = true;
            // Changes the state before Send, so the running match and its moment arrive together.
            // For "storm", SetStorm has already sent both.
            Begin();
            Send();
        }

        if (s_moment == "names")
        {
            PlaceOthers();
            if (before < 5 && _seconds >= 5)
            {
                Kernel.Event.Invoke(GameplayEvent.SHOW_QUICK_MESSAGE, false, (1, 2, Rival, QuickMessageId.CarPack, "CarPack|3|7"));
            }
        }

        if (s_moment == "nitro" && before < 4 && _seconds >= 4)
        {
            Global.GetSystem<N2OSystem>()!.Accelerate();
        }

        Answer();
    }

    /// <summary>Close by, farther on, and where one would have to turn round.</summary>
    private void PlaceOthers()
    {
        for (int i = 1; i < 4; i++)
        {
            // A driver whom the game doesn't know yet is skipped and tried again next frame.
            if (DataUtils.GetPlayer(Self + i) is not { } other)
            {
                continue;
            }

            Vector3 at = i switch { 1 => Ahead(s_mateMetres, 9), 2 => Ahead(34, -3), _ => Ahead(70, 4) };
            PositionInfo told = new() { Pos = new(), Vel = new(), Rot = new() };
            // Told anew each frame, with no speed, 0.7 metres above the ground and facing the way
            // the road goes. This goes straight into the driver's data, not through _state, so no
            // Send is needed.
            told.From(new PositionModel(++_told, at + (Vector3.UnitY * 0.7f), default, Engine.Maths.Rotations.LookRotation(_ahead, Vector3.UnitY), default, 0, 0));
            PushPositionInfo push = new() { Uid = Self + i };
            push.Positions.Add(told);
            other.PlayerPrivateData.UpdatePlayerPosition(push);
        }
    }

    /// <summary>
    /// Sets up the moments that need the match to be running. The others have no case here: "smash"
    /// is laid out by PutThings, "pack" by Write, and "nitro" and "names" are played by Tick.
    /// </summary>
    private void Begin()
    {
        GameData match = _state.GameData;
        switch (s_moment)
        {
            case "fall":
                match.CarPackStateList[1] = 110;
                break;
            case "airdrop":
                // Comes in from 500 metres ahead, 300 aside and 500 above the ground there, to a
                // place 110 metres ahead. The times count from now: 9 seconds until it is
                // available, 90 until it expires.
                match.Airdrop.Add(new AirdropInfo
                {
                    Id = 1, State = 1, Car = new CarInfo { Id = 1010, Level = 10 }, Pos = ToState(Ahead(110, 8)), StartPos = ToState(Ahead(500, 300) + new Vector3(0, 500, 0)),
                    AvailableTimestampMs = NowMs + 9_000, ExpireTimestampMs = NowMs + 90_000,
                });
                break;
            case "shop":
                _state.PrivateDataMap.PlayerData.ShopList.Add(new ShopInfo { Index = 0 });
                break;
            case "goal":
                // Players 0 and 1 are Self and Rival, the same two whom the entry below names as
                // source and target.
                match.Players[0].CharacterState = match.Players[1].CharacterState = 2;
                match.PK.MatchList.Add(new PKMatchInfo
                {
                    Id = 1, State = 2, SourceTeam = 1, TargetTeam = 2, StartRunningTimeMs = NowMs, CheckPointList = { new CheckPoint { Id = 1, Pos = ToState(Ahead(s_goalMetres, 20)) } },
                    SourcePlayers = { new PKPlayer { Uid = Self, Team = 1, Index = 1 } }, TargetPlayers = { new PKPlayer { Uid = Rival, Team = 2, Index = 1 } },
                });
                break;
            case "storm":
                SetStorm(_start, 260);
                break;
        }
    }

    /// <summary>Takes from the world what the car touches, as the servers would allow.</summary>
    private void Answer()
    {
        // Without the own car or its view there is nothing to measure from or to show, as in the
        // first frames.
        if (DataUtils.MyData?.CarController() is not { } car || _controller.ViewManager.GetSelfPlayerView() is null)
        {
            return;
        }

        foreach (NeutralItem item in SceneObject.FindComponents<NeutralItem>())
        {
            // A negative index has no flag in the list. The distance counts height too, so a thing
            // well above or below the car isn't taken.
            if (item.NeutralIndex >= 0 && Vector3.Distance(item.Transform.Position, car.Transform.Position) < 4.5f)
            {
                // The item itself isn't touched: the flag and the gold go out with Send, and the
                // game reacts to them as to news from a server.
                _state.GameData.NeutralStateList[item.NeutralIndex] = true;
                _state.PrivateDataMap.PlayerData.Gold += 30;
                Send();
            }
        }
    }

    /// <summary>A match that nobody else knows of.</summary>
    private sealed class Offline : GameBaseController
    {
        /// <summary>
        /// Only marks the controller as started and its data as there; the base method isn't
        /// called.
        /// </summary>
        public override void Start() => (start, dataInit) = (true, true);

        /// <summary>
        /// Open calls this once all is loaded. Data starts before the views that show it, syncing
        /// is allowed before its end is reported, and play is told last.
        /// </summary>
        public void Begin()
        {
            Start();
            DataManager.OnStart();
            ViewManager.Start();
            ViewManager.SetCanSyncView(true);
            DataManager.OnAfterSyncView();
            PlayManager.OnGameInitialized();
        }

        /// <summary>
        /// The three managers must come from the same family, and it must fit s_mode, which the
        /// state and the map follow too.
        /// </summary>
        protected override (DataManager Data, ViewManager Views, PlayManager Play) MakeManagers() =>
            s_mode == GameMode.RankTeam4v4Game ? (new Team.DataManager(), new Team.ViewManager(), new Team.PlayManager()) : (new Solo.DataManager(), new Solo.ViewManager(), new Solo.PlayManager());

        protected override IEnumerable<(string Name, BaseState State)> MakeStates() => BattleStates.Make();
    }

    private sealed class Ticker : Component
    {
        /// <summary>
        /// Must be set right after the component is added, since OnFrame calls it unchecked.
        /// </summary>
        public Action<float> Tick { get; set; } = null!;

        protected override void OnFrame() => Tick(Clock.DeltaTime);
    }
}
