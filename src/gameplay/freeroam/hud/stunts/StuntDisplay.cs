using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Engine.Sound;
using Vantorra.Logic.GoodGood;

namespace Tovan.Vantorra.GamePlay.FreeRoam;

/// <summary>The points of stunts in the sky: they grow while a run goes on, and at its end fly to the sum of all.</summary>
internal sealed class StuntDisplay : RoamSection
{
    private const string Config = "Assets/Vantorra/Configs/Qavi/GameFreeRoamPanel/GameFreeRoamPanelConfig.asset";
    private const string Appear = "event:/Ui/System_EvaluationSystem_Appear";
    private const string TotalScore = "event:/Ui/System_EvaluationSystem_TotalScore";

    private readonly GameFreeRoamPanelConfig uiConfig;
    private readonly CanvasGroup centerCanvasGroup;
    private readonly Qavi.ShakeUI shakeUI;
    private readonly ShownNumber basePointText;
    private readonly ShownNumber txtTotal;
    private readonly ShownNumber txtHighest;
    private readonly MulScoreItemsManager mulScoreItemsManager;
    private readonly SumMulScoreManager sumMulScoreManager;
    private readonly FlameManager flameManager;
    private readonly SettleAniManager settleAniManager;
    private readonly Queue<CycleInfo> cycleInfos = [];
    private GoodGoodSystem? _heard;
    private CycleInfo? _newest;
    private CycleInfo? _shown;
    private bool _isSettling;

    public StuntDisplay(GameFreeRoamPanel panel) : base(panel)
    {
        uiConfig = Kernel.Inst.Assets!.Load<GameFreeRoamPanelConfig>(Config)!;
        centerCanvasGroup = panel.CenterTop.SceneObject.GetOrAddComponent<CanvasGroup>();
        centerCanvasGroup.Alpha = 0;
        Voices.Add(panel.MulItems, VoiceKind.Praise, () => centerCanvasGroup.Alpha > 0);
        shakeUI = panel.StuntTop.SceneObject.GetOrAddComponent<Qavi.ShakeUI>();
        basePointText = new ShownNumber(panel.BaseScoreText);
        txtTotal = new ShownNumber(panel.TotalScore, "{0:N0}");
        txtHighest = new ShownNumber(panel.HighestScore, "{0:N0}");
        sumMulScoreManager = panel.SumMulScore.SceneObject.AddComponent<SumMulScoreManager>();
        mulScoreItemsManager = panel.CenterTop.SceneObject.AddComponent<MulScoreItemsManager>();
        mulScoreItemsManager.Init(sumMulScoreManager, panel.MulScoreItem);
        flameManager = new FlameManager(uiConfig, panel.BaseFlame.SceneObject, panel.MulFlame.SceneObject, panel.TotalFlame.SceneObject);
        settleAniManager = panel.CenterTop.SceneObject.AddComponent<SettleAniManager>();
        settleAniManager.Init(panel);
    }

    public override void OnUpdate(float dt)
    {
        if (!_heard)
        {
            Listen();
        }

        if (_isSettling)
        {
            return;
        }

        if (_shown is null && cycleInfos.TryDequeue(out _shown))
        {
            Begin();
        }

        if (_shown is { } run)
        {
            Show(run, dt);
        }
    }

    /// <summary>The stunts are heard for as long as the display lives, hidden or not: an end that nobody hears would leave it there for ever.</summary>
    private void Listen()
    {
        if (GoodGoodSystem.SingletonNullable is not { } system)
        {
            return;
        }

        _heard = system;
        system.OnScoringState += OnScoringState;
        system.OnScoringData += OnScoringData;
        system.OnNewMul += OnNewMul;
        system.OnScoreDataInit += UpdateScore;
        DestroyToken.Register(() =>
        {
            system.OnScoringState -= OnScoringState;
            system.OnScoringData -= OnScoringData;
            system.OnNewMul -= OnNewMul;
            system.OnScoreDataInit -= UpdateScore;
        });
        UpdateScore();
    }

    private void OnScoringState(bool scoring, bool exceedHistory)
    {
        if (scoring)
        {
            cycleInfos.Enqueue(_newest = new CycleInfo());
        }
        else if (_newest is { } run)
        {
            (run.isDone, run.exceedHistory, _newest) = (true, exceedHistory, null);
        }
    }

    private void OnScoringData(uint curBase, float curMul, uint addedBase, float addedMul, uint finalScore)
    {
        if (_newest is { } run)
        {
            (run.baseScore, run.FinalScore) = (curBase, finalScore);
        }
    }

    private void OnNewMul(cfg.GoodGoodMulKey key) => _newest?.mulQue.Enqueue(key);

    private void UpdateScore()
    {
        txtTotal.Set((int)_heard!.totalScore);
        txtHighest.Set((int)_heard.historyMaxScore);
    }

    private void Begin()
    {
        sumMulScoreManager.ResetScore(1);
        mulScoreItemsManager.Reset();
        flameManager.Reset();
        settleAniManager.Reset();
        centerCanvasGroup.Alpha = 1;
        Panel.CenterTop.Play("Show");
        Sounds.Play(Appear);
    }

    private void Show(CycleInfo run, float dt)
    {
        basePointText.Set((int)run.baseScore);
        flameManager.UpdateFlame(run.baseScore, sumMulScoreManager.UIScore, run.FinalScore);
        while (run.mulQue.TryDequeue(out cfg.GoodGoodMulKey key))
        {
            mulScoreItemsManager.AddItem(key);
        }

        mulScoreItemsManager.OnUpdate(dt);
        if (uiConfig.ShakeOf(run.FinalScore) is >= 0 and float t)
        {
            shakeUI.shakePower = uiConfig.minShakePower + (t * (uiConfig.maxShakePower - uiConfig.minShakePower));
            shakeUI.shakeSpeed = uiConfig.shakeSpeed;
            shakeUI.StartShake();
        }

        if (run.isDone && mulScoreItemsManager.ItemQueIsEmpty())
        {
            shakeUI.StopShake();
            Settle(run).Forget();
        }
    }

    private async GameTask Settle(CycleInfo run)
    {
        _isSettling = true;
        try
        {
            Sounds.Play(TotalScore);
            settleAniManager.SetScore(run.FinalScore, flameManager.TotalFlameLv);
            await settleAniManager.PlaySettleAni(run.exceedHistory, flameManager.Reset, DestroyToken);
            Panel.ScoreAni.SetTrigger(run.exceedHistory ? "Together" : "OnlyTotal");
            UpdateScore();
        }
        finally
        {
            _isSettling = false;
            _shown = null;
            if (!DestroyToken.IsCancellationRequested)
            {
                centerCanvasGroup.Alpha = 0;
                Panel.Money.ShowEvaluationMoneyWhenEndAnim();
                Panel.TryEnterCarGuide();
            }
        }
    }
}
