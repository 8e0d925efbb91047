using Tovan.Engine;
using Tovan.Vantorra.LogicDefines.Interfaces;
using Vantorra.Logic.GamePlay;
using Vantorra.Logic.GoodGood;

namespace Tovan.Vantorra.GamePlay.FreeRoam;

/// <summary>A world to drive about in: games to play, coins to collect, and a way out for those who have left their chair.</summary>
public class PlayManager : GamePlay.PlayManager
{
    /// <summary>The games and areas of this world, each file with those that belong together.</summary>
    private static readonly string[] s_places = ["Teleport", "Triggle", "Record"];

    private const string Places = "Assets/Vantorra/BundleResources/Game/FreeRoam/InteractItem/";

    private readonly List<SceneObject> _places = [];

    public static new PlayManager? Ins => GamePlay.PlayManager.Ins as PlayManager;

    public new GameController? controller => base.controller as GameController;

    public new DataManager data => (DataManager)base.data;

    public new ViewManager view => (ViewManager)base.view;

    public override async GameTask LoadViewDependency()
    {
        GameTask coins = LoadCoins();
        foreach (string place in s_places)
        {
            if (await Kernel.Inst.Assets!.InstantiateAsync(Places + place + ".prefab") is { } made)
            {
                _places.Add(made);
                StandsOnLand.Settle(made);
                made.SetActive(true);
            }
        }

        await coins;
        await base.LoadViewDependency();
    }

    public override void OnGameInitialized()
    {
        base.OnGameInitialized();
        HangUpDetector.OnHangUpTriggered += OnHangUpTriggered;
        HangUpDetector.MaxHangUpTime = data.configData?.FreeRoamMaxHangUpDurationSec.Value ?? 0;
        HangUpDetector.Initialized = true;
        if (data.MyData?.PlayerPrivateData.EvaluationData is { } known)
        {
            GoodGoodSystem.SingletonNullable?.InitScoreData((uint)known.TotalScore.Value, (uint)known.CurrentBestScore.Value);
        }
    }

    public override void OnUpdate(float dt)
    {
        base.OnUpdate(dt);
        HangUpDetector.Check(dt);
    }

    public override void OnGameExit()
    {
        HangUpDetector.OnHangUpTriggered -= OnHangUpTriggered;
        HangUpDetector.Initialized = false;
        HangUpDetector.MaxHangUpTime = HangUpDetector.DefaultMaxHangUpTime;
        base.OnGameExit();
        foreach (SceneObject place in _places)
        {
            EngineObject.Destroy(place);
        }

        _places.Clear();
    }

    private async GameTask LoadCoins()
    {
        SceneObject coins = new(nameof(MapRewardItemManager));
        _places.Add(coins);
        await coins.AddComponent<MapRewardItemManager>().Init();
    }

    private static void OnHangUpTriggered()
    {
        Kernel.Log.Error("触发挂机，强制退出游戏");
        (Kernel.Inst.GetModule<IGamePlay>() as LogicGamePlay)?.SendOut("LogicGamePlay.Idle");
    }
}
