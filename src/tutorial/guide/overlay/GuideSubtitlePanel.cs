using System.Numerics;
using QaviFramework;
using Tovan.Core;
using Tovan.Engine;
using Tovan.Engine.Maths;
using Tovan.Vantorra.GamePlay;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.NewbieGuide;
using Vantorra.Logic.Tutorial;

namespace Tovan.Vantorra.Tutorial;

/// <summary>What the voice of the lessons says, as text: a new line takes the place of the one before. And the way out of the lessons.</summary>
public sealed partial class GuideSubtitlePanel
{
    private const float ReadingSeconds = 5;
    private const float FadeSeconds = 3;

    /// <summary>Seconds that the empty line stays after its fade.</summary>
    private const float EmptySeconds = 1;

    /// <summary>The middle of what the open map leaves free, above the speedometer.</summary>
    private static readonly Vector2 s_besideMap = new(480, 200);

    private readonly Lifetime _line = new();
    private Vector2 recordPostion;

    /// <summary>The player is asked whether he wants to leave; the lessons wait.</summary>
    public bool IsAsking => Question.SceneObject.ActiveSelf;

    protected override void Initialize()
    {
        recordPostion = SubtitleContent.AnchoredPosition;
        SubtitleCanvasGrup.SceneObject.SetActive(false);
        Voices.Add(SubtitleContent, VoiceKind.Instrument);
        Voices.Add(BtnLeave, VoiceKind.Instrument);
    }

    /// <summary>Settings and map are left with the same key; and nobody leaves what is still loading, whose keys are told in the same corner.</summary>
    protected override void OnUpdate(float seconds)
    {
        bool isOffered = !Kernel.Inst.UI!.ActiveSelf(PanelName.SettingsPanel) && !Kernel.Inst.UI.ActiveSelf(PanelName.LoadingPanel) && !PanelMgr.Inst.ActiveSelf<TutorialBigMapPanel>();
        if (BtnLeave.SceneObject.ActiveSelf != isOffered)
        {
            BtnLeave.SceneObject.SetActive(isOffered);
        }
    }

    protected override void OnEnable()
    {
        this.ListenWhileEnabled(UIEventName.UI_SHOW_GUIDE_SUBTITLE, text => ShowSubtitle(text, ReadingSeconds, FadeSeconds, default));
        this.ListenWhileEnabled(UIEventName.UI_SHOW_GUIDE_SUBTITLE_TIMED, (text, delay) => ShowSubtitle(text, delay, FadeSeconds, default));
        this.ListenWhileEnabled(UIEventName.UI_SHOW_GUIDE_SUBTITLE_FADING, (text, delay, fade) => ShowSubtitle(text, delay, fade, default));
        this.ListenWhileEnabled(UIEventName.UI_SHOW_GUIDE_SUBTITLE_PLACED, ShowSubtitle);
    }

    protected override void OnDestroy() => _line.End();

    protected override void OnEventOnLeaveAction() => Question.SceneObject.SetActive(true);

    protected override void OnEventOnStayAction() => Question.SceneObject.SetActive(false);

    protected override void OnEventOnToHallAction()
    {
        Question.SceneObject.SetActive(false);
        NewbieGuideManager.GoToHall().Forget();
    }

    /// <param name="text">An empty one only takes the last line away.</param>
    private void ShowSubtitle(string text, float delayTimeSec, float hideTimeSec, Vector2 offset)
    {
        _line.End();
        if (text.Length == 0)
        {
            SubtitleCanvasGrup.SceneObject.SetActive(false);
            return;
        }

        Place(offset);
        SubtitleCanvasGrup.Alpha = 1;
        SubtitleCanvasGrup.SceneObject.SetActive(true);
        SubtitleText.Value = text;
        SubtitleText.FixMultiLine(null, (RectTransform)SubtitleCanvasGrup.Transform);
        DelayHideSubtitle(delayTimeSec, hideTimeSec, offset, _line.DestroyToken).Forget();
    }

    /// <summary>The map may be opened and closed while a line stands.</summary>
    private void Place(Vector2 offset) => SubtitleContent.AnchoredPosition = recordPostion + (PanelMgr.Inst.ActiveSelf<TutorialBigMapPanel>() ? s_besideMap : offset);

    /// <summary>In real time: the lessons stop the game's now and then. Whoever was away meanwhile reads it anew.</summary>
    private async GameTask DelayHideSubtitle(float delayTimeSec, float hideTimeSec, Vector2 offset, CancellationToken replaced)
    {
        for (float elapsed = 0; elapsed < delayTimeSec + hideTimeSec + EmptySeconds; elapsed = TutorialGameManager.IsPlayerAway ? 0 : elapsed + Clock.UnscaledDeltaTime)
        {
            Place(offset);
            float faded = elapsed - delayTimeSec;
            bool isBehind = Kernel.Inst.UI!.ActiveSelf(PanelName.SettingsPanel);
            SubtitleCanvasGrup.Alpha = isBehind ? 0 : faded <= 0 ? 1 : hideTimeSec > 0 ? 1 - MathEx.Clamp01(faded / hideTimeSec) : 0;
            await GameTask.NextFrame(replaced);
        }

        SubtitleCanvasGrup.SceneObject.SetActive(false);
    }
}
