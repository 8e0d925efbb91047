using System.Globalization;
using System.Text.Json;
using cfg;
using QaviFramework;
using Tovan.Core;
using Tovan.Core.Utils;
using Tovan.Engine;
using Tovan.Vantorra.Config;
using Tovan.Vantorra.GamePlay;
using Tovan.Vantorra.GamePlay.Common;
using Tovan.Vantorra.Tutorial;
using GameState = Tovan.Vantorra.GamePlay.GameState;

namespace Vantorra.Logic.Tutorial.Weak;

/// <summary>Shows hints to players who have not won yet: one at a time, none in a duel, and each only so often in a match and with an account.</summary>
public sealed class WeakGuideManager : SceneToolkit.MonoSingleton<WeakGuideManager>
{
    private static readonly JsonSerializerOptions s_readable = new() { WriteIndented = true };

    /// <summary>Seconds in which a match that has just begun speaks for itself.</summary>
    private const float QuietStart = 8;

    /// <summary>Seconds between two hints.</summary>
    public float delayTime = 1;

    private readonly List<ScriptableWeakGuide> _weakGuides = [];
    private Dictionary<string, int> _globalWeakGuideTimes = [];
    private float _waitTimer;
    private bool _isBusy;
    private bool _hasBegun;

    /// <summary>The match's state; hints hear it once more when they begin to watch.</summary>
    public event Action<GameState>? GameStateChange;

    /// <summary>Each account has its own.</summary>
    public static string GlobalWeakGuideTimesKey => string.Create(CultureInfo.InvariantCulture, $"WeakGuideGlobalTimes_{Core.Inst.Account?.Uid ?? 0}_.json");

    public static PlayManager? PlayMgr => PlayManager.Ins;

    [Transient]
    public GameState GameState { get; private set; }

    [Transient]
    public ScriptableWeakGuide? CurrentGuide { get; private set; }

    /// <summary>The only one that waits.</summary>
    [Transient]
    public ScriptableWeakGuide? NextGuide { get; private set; }

    [Transient]
    public long NextGuideReqTimestamp { get; private set; }

    private static bool MayTalk => DataUtils.MyData is { } self && self.IsAlive() && !self.InAnyPK();

    public bool HasGlobalTimesLeft(ScriptableWeakGuide guide) => _globalWeakGuideTimes.GetValueOrDefault(guide.GetType().Name) < guide.Config.GlobalTimes;

    /// <summary>One showing less. None is left of what the player has understood, unless another hint still needs it to go before.</summary>
    public void Consume(ScriptableWeakGuide guide)
    {
        string name = guide.GetType().Name;
        int times = _globalWeakGuideTimes.GetValueOrDefault(name) + 1;
        bool isNeeded = guide.Follower is { } follower && _weakGuides.Exists(other => other.GetType() == follower && HasGlobalTimesLeft(other));
        _globalWeakGuideTimes[name] = guide.IsUnderstood && !isNeeded ? Math.Max(times, guide.Config.GlobalTimes) : times;
    }

    /// <summary>The hint waits for its turn. One that matters less than another whose moment it is gets refused; it may ask again.</summary>
    public void Push(ScriptableWeakGuide guide)
    {
        if (guide == NextGuide || guide == CurrentGuide || guide.IsResting || !guide.HasLeftTimes() || !HasGlobalTimesLeft(guide) || !MayTalk || !guide.MayBegin
            || (NextGuide is { MayBegin: true } waiting && waiting.Config.Priority >= guide.Config.Priority))
        {
            return;
        }

        (NextGuide, NextGuideReqTimestamp) = (guide, TimeUtil.GetServerTimestamp());
        if (guide is IQuickExecuteWeakGuide)
        {
            _waitTimer = 0;
        }
    }

    public async GameTask DoCompleteCurrent(bool success)
    {
        if (CurrentGuide is not { } guide)
        {
            return;
        }

        // At once: whatever happens while the panel closes is no second end.
        CurrentGuide = null;
        (guide.ExecuteOver, guide.Executing, guide.IsSuccess) = (true, false, false);
        if (success || guide.HasBeenSeen)
        {
            Consume(guide);
        }
        else
        {
            guide.LeftTimes++;
        }

        _waitTimer = guide is INoDelayWeakGuide ? 0 : delayTime;
        try
        {
            guide.OnComplete(success);
        }
        catch (Exception error)
        {
            Core.Log.Exception(error.ToString());
        }

        await PanelMgr.Inst.ClosePanelAsync<WeakGuidePanel>();
    }

    protected override bool DontDestroyOnLoad() => true;

    protected override void OnInit()
    {
        _globalWeakGuideTimes = ReadTimes();
        WeakGuideTable rows = Core.Inst.GetModule<IGameplayConfig>()!.Tables.WeakGuideTable;
        foreach (ScriptableWeakGuide guide in (ReadOnlySpan<ScriptableWeakGuide>)
            [
                new WeakGuide02(), new WeakGuide03(), new WeakGuide04_1(), new WeakGuide04_2(), new WeakGuide05_1(), new WeakGuide05_2(), new WeakGuide05_3(), new WeakGuide05_4(),
                new WeakGuide06_1(), new WeakGuide06_2(), new WeakGuide07(), new WeakGuide09(), new WeakGuide10_1(), new WeakGuide10_2(), new WeakGuide11(), new WeakGuide12(), new WeakGuide13(),
            ])
        {
            // One row that is missing costs that hint, not all of them.
            if (rows.GetOrDefault(guide.GetType().Name) is { } row)
            {
                guide.Config = row;
                _weakGuides.Add(guide);
            }
            else
            {
                Core.Log.Error($"The table of hints has no row '{guide.GetType().Name}'.");
            }
        }

        this.Listen<GameStateChangeEvent>(change => OnStateChange(change.newState));
        this.Listen<WeakGuidePanelFinish>(OnWeakGuidePanelClick);
        if (PlayMgr is { } match)
        {
            match.controller.OnGameSceneLoaded += OnSceneLoaded;
            match.controller.OnGameOver += OnGameOver;
        }
    }

    protected override void OnFrame()
    {
        if (!_hasBegun)
        {
            // The world may have been there before the hints.
            if (DataUtils.currentGameState == (int)GameState.Running)
            {
                OnSceneLoaded(0);
            }

            return;
        }

        _waitTimer -= Clock.DeltaTime;
        if (_isBusy)
        {
            return;
        }

        if (NextGuide is { } waiting && (TimeUtil.GetServerTimestamp() - NextGuideReqTimestamp) / 1000f >= waiting.Config.MaxWaitTime + (5 * Clock.DeltaTime))
        {
            NextGuide = null;
        }

        if (CurrentGuide is { } shown)
        {
            Step(shown);
        }
        else if (NextGuide is { } next && _waitTimer <= 0 && MayTalk)
        {
            // Its moment may have passed while it waited.
            if (next.MayBegin)
            {
                AsOnly(Begin(next)).Forget();
            }
            else
            {
                NextGuide = null;
            }
        }
    }

    protected override void OnDispose()
    {
        if (PlayMgr is { controller: { } controller })
        {
            controller.OnGameSceneLoaded -= OnSceneLoaded;
            controller.OnGameOver -= OnGameOver;
        }

        if (CurrentGuide is { } shown)
        {
            CurrentGuide = null;
            if (shown.HasBeenSeen)
            {
                Consume(shown);
            }
        }

        NextGuide = null;
        OnGameOver();
        PanelMgr.Inst.ClosePanel<WeakGuidePanel>();
        Core.LocalSave.WriteFileText(GlobalWeakGuideTimesKey, JsonSerializer.Serialize(_globalWeakGuideTimes, s_readable));
    }

    private static Dictionary<string, int> ReadTimes()
    {
        try
        {
            return Core.LocalSave.ReadFileText(GlobalWeakGuideTimesKey) is { Length: > 0 } text ? JsonSerializer.Deserialize<Dictionary<string, int>>(text) ?? [] : [];
        }
        catch (JsonException)
        {
            // Hints are told anew; the file is written again after the match.
            return [];
        }
    }

    private void Step(ScriptableWeakGuide shown)
    {
        if (!shown.ExecuteOver)
        {
            if (!MayTalk)
            {
                AsOnly(DoCompleteCurrent(false)).Forget();
                return;
            }

            bool isCovered = PanelMgr.Inst.GetPanel<WeakGuidePanel>()?.Controller.IsCovered == true;
            shown.Look(isCovered);
            if (!shown.IsTrue)
            {
                shown.OnUntrue();
            }
            else if (!isCovered)
            {
                (shown as IUpdateWeakGuide)?.OnUpdate();
            }
        }

        if (shown.ExecuteOver)
        {
            AsOnly(DoCompleteCurrent(shown.IsSuccess)).Forget();
        }
    }

    private async GameTask Begin(ScriptableWeakGuide guide)
    {
        (CurrentGuide, NextGuide) = (guide, null);
        guide.Begin();
        WeakGuidePanel? panel = await PanelMgr.Inst.OpenPanelAsync<WeakGuidePanel>();
        if (CurrentGuide == guide)
        {
            panel?.Execute(guide);
            guide.OnExecute();
        }
    }

    /// <summary>While a panel opens or closes nothing else is decided.</summary>
    private async GameTask AsOnly(GameTask work)
    {
        _isBusy = true;
        try
        {
            await work;
        }
        finally
        {
            _isBusy = false;
        }
    }

    private void OnSceneLoaded(int gameMode)
    {
        if (_hasBegun)
        {
            return;
        }

        _hasBegun = true;
        foreach (ScriptableWeakGuide guide in _weakGuides)
        {
            if (guide.Config.Enable() && HasGlobalTimesLeft(guide))
            {
                guide.LeftTimes = guide.Config.Times;
                guide.Init();
                GameStateChange += guide.OnGameStateChange;
            }
        }

        OnStateChange((GameState)DataUtils.currentGameState);
    }

    private void OnStateChange(GameState state)
    {
        if (state == GameState.Running && GameState != GameState.Running)
        {
            _waitTimer = QuietStart;
        }

        GameState = state;
        GameStateChange?.Invoke(state);
    }

    private void OnGameOver()
    {
        GameStateChange = null;
        foreach (ScriptableWeakGuide guide in _weakGuides)
        {
            (guide.ExecuteOver, guide.Executing) = (true, false);
            guide.Dispose();
        }
    }

    private void OnWeakGuidePanelClick(WeakGuidePanelFinish click) => CurrentGuide?.EndAction(click.success);
}
