using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Vantorra.Car;
using Tovan.Vantorra.GamePlay;
using Tovan.Vantorra.GamePlay.Common;
using Tovan.Vantorra.GamePlay.Model;
using Tovan.Vantorra.LogicDefines;
using Tovan.Vantorra.LogicDefines.Consts;
using VantorraV2;
using GameState = Tovan.Vantorra.GamePlay.GameState;
using Vector3 = System.Numerics.Vector3;

namespace Tovan.Vantorra.Tests;

/// <summary>The console's controls that need a match, each used in one as a developer would.</summary>
public sealed class ConsoleTests : FreshWorld
{
    private readonly LogLines _log = new();
    private readonly List<string> _tips = [];
    private readonly List<int> _tuned = [];

    private static PlayerModelData Self => DataUtils.MyData!;

    private static CarController Car => Self.CarController()!;

    private static IEnumerable<PlayerModelData> Rivals => DataUtils.PlayerDatas.Values.Where(static player => !player.IsSelf && player.IsAlive());

    /// <summary>In the order of use, with what is seen after it.</summary>
    private (string Control, Func<bool> IsDone)[] Effects =>
    [
        ("BtnAddCoin", static () => Self.Gold >= 1000),
        ("BtnChangeCar", static () => Self.CarId == 1004),
        ("ToggleEnableVehicleDamage", static () => Car.CarComponents.VehicleDamageConfig.Enabled == WholeGame.Part<Toggle>(PanelName.DebugPanel, "ToggleEnableVehicleDamage")!.IsOn && Car.GetComponent<VehicleDamageController>() is not null),
        ("BtnRestoreCar", () => !_log.Errors.Any(static line => line.Contains("VehicleDamageController", StringComparison.Ordinal))),
        ("BtnReplaceCar", () => _tuned.Contains(1004)),
        ("BtnLocalPlayerFreeRoamPkWin", static () => SceneToolkit.Global.GetSystem<N2OSystem>()!.dataHolder.infiniteN2O),
        ("BtnMoveAIToFront", static () => Rivals.Any(static rival => IsNear(rival, 12))),
        ("BtnMoveToAI", static () => Rivals.Any(static rival => IsNear(rival, 12))),
        ("BtnMoveToFootballField", static () => Vector3.Distance(Car.RB.Position with { Y = 0 }, new Vector3(240, 0, -114)) < 3),
        ("BtnKillTeammate", () => HasAnswer(10)),
        ("BtnCreateAirDrop", () => HasAnswer(8) && DataUtils.airdropDatas!.OriginDatas.Count > 0),
        ("BtnSafeArea", () => HasAnswer(9)),
        ("BtnToFinial", static () => PlayManager.Ins!.data.currentGameState == (int)GameState.Final && DataUtils.finalDuelData!.State == (int)FinalState.FinalStateRunning),
        ("BtnMoveSelfBeforeDestination", static () => Vector3.Distance(Car.Transform.Position with { Y = 0 }, DataUtils.finalDuelData!.GetTargetPos() with { Y = 0 }) < 60),
        ("BtnKillSelf", static () => Self.IsOut()),
    ];

    [Fact]
    public void Every_control_for_matches_works_in_a_match()
    {
        using WholeGame game = new(isForDevelopers: true);
        Kernel.Event.AddListener(UIEventName.CommonTip, (string text) => _tips.Add(text));
        Kernel.Event.AddListener(EventName.UPDATE_PLAYER_CAR_INFO, (int car) => _tuned.Add(car));
        Person person = new();
        Until(() => person.HasSeen("GameSelectCarPanel"), 200, "the match");
        Use("BtnDebug");
        long end = DataUtils.stateEndTimestamp;
        Use("BtnAddWaitTime");
        Until(() => HasAnswer(12) && DataUtils.stateEndTimestamp < end, 5, "an earlier start");

        Until(() => person.HasSeen(nameof(GameState.Running)) && Self.CarController() is not null, 60, "the race");
        person.IsIdle = true;

        // What prepares a match for measuring does so through the console too.
        SceneObject.FindComponents<CameraController>().First(static rig => ReferenceEquals(rig.Car, Car)).SceneObject.AddComponent<AutoButton>();
        Assert.True(Car.GetComponent<AssistiveProgram>()?.isPermitTab);
        Assert.True(GameRuntimeConfig.EnableDebug);
        Until(() => HasAnswer(16) && HasAnswer(17) && HasAnswer(3) && Self.CarId == 1003, 10, "a prepared match");
        WholeGame.Part<InputField>(PanelName.DebugPanel, "InputFieldChangeCar")!.Value = "1004";
        foreach ((string control, Func<bool> isDone) in Effects)
        {
            Use(control);
            Until(isDone, 30, $"what {control} does");
        }

        void Until(Func<bool> holds, double atMostSeconds, string what) => MatchTests.RunUntil(game, person, null, holds, atMostSeconds, what);
    }

    public override void Dispose()
    {
        GameRuntimeConfig.EnableDebug = false;
        base.Dispose();
        _log.Dispose();
    }

    private static bool IsNear(PlayerModelData rival, float metres) => Vector3.Distance(rival.Position.Position.ToVector3(), Car.Transform.Position) < metres
        || PlayManager.Ins!.view.GetPlayerView(rival.Uid) is { } view && Vector3.Distance(view.Pos(), Car.Transform.Position) < metres;

    private static void Use(string control)
    {
        if (WholeGame.Part<Toggle>(PanelName.DebugPanel, control) is { } toggle)
        {
            toggle.IsOn = !toggle.IsOn;
        }
        else
        {
            Assert.True(WholeGame.TryPress(PanelName.DebugPanel, control), $"{control} cannot be pressed.");
        }
    }

    private bool HasAnswer(int command) => _tips.Contains($"RequestDebug 成功 command = {command}");
}
