using Tovan.Core;
using Tovan.Core.Utils;
using Tovan.Vantorra.GamePlay.Common;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.LogicDefines.Interfaces;

namespace Tovan.Vantorra.GamePlay.FreeRoam;

/// <summary>Shows a new driver once where to get another car: after two minutes, or after his first run of stunts.</summary>
internal sealed class CarGuide : RoamSection
{
    private const long needTimeMs = 120_000;

    private readonly long _startMs = DataUtils.MyData?.StartTimestampMs.Value ?? 0;
    private TovanUIExtend.WeakGuideTextInfo? _hint;
    private bool needGuide;
    private bool InCarGuide;

    public CarGuide(GameFreeRoamPanel panel) : base(panel)
    {
        Panel.ChangeCarHighlight.SceneObject.SetActive(false);
        panel.ChangeCar.Clicked.Add(OnClickChangeCarBtn);
        this.Listen(UIEventName.OnGetSignReward, () => panel.Function.CheckSignBtnShow(InGameCarGuideIsDone));
        this.Listen(UIEventName.NewDay, () => panel.Function.CheckSignBtnShow(InGameCarGuideIsDone));
    }

    public bool IsShown => _hint is { IsShowing: true };

    public bool InGameCarGuideIsDone => Lobby?.InGameCarGuideIsTrigger == true && !InCarGuide;

    private static IGamingPeripheralSystem? Lobby => Kernel.Inst.GetModule<IGamingPeripheralSystem>();

    public void TryEnterCarGuide()
    {
        if (!InCarGuide && Lobby is { InGameCarGuideIsTrigger: false })
        {
            InCarGuide = needGuide = true;
        }
    }

    public override void OnUpdate(float dt)
    {
        if (!InCarGuide && _startMs > 0 && TimeUtil.GetServerTimestamp() >= _startMs + needTimeMs)
        {
            TryEnterCarGuide();
        }

        if (needGuide && !Panel.IsBusy && !Panel.PlayHint.SceneObject.ActiveSelf)
        {
            // Only now: whoever leaves before has not seen it.
            needGuide = false;
            Lobby!.InGameCarGuideIsTrigger = true;
            Panel.ChangeCarHighlight.SceneObject.SetActive(true);
            TovanUIExtend.WeakGuideTextInfo hint = _hint = Panel.WeakGuideTextInfo.GetComponent<TovanUIExtend.WeakGuideTextInfo>()!;
            hint.ShowText();
            if (hint.CurWeakGuideTextMono?.ContenttRtf is { } bubble)
            {
                Voices.Add(bubble, VoiceKind.Hint, () => hint.IsShowing);
            }
        }

        if (_hint is { IsShowing: false })
        {
            End();
        }

        // Its frame waits with it.
        Panel.ChangeCarHighlight.IsCovered = _hint?.CurWeakGuideTextMono?.ContenttRtf?.IsCovered == true;
    }

    /// <summary>Whoever finds the button by himself needs no hint any more.</summary>
    private void OnClickChangeCarBtn()
    {
        needGuide = false;
        if (Lobby is { } lobby)
        {
            lobby.InGameCarGuideIsTrigger = true;
        }

        _hint?.HideText();
        End();
    }

    /// <summary>The frame goes with its words, and the gift of the day has its place again.</summary>
    private void End()
    {
        InCarGuide = false;
        _hint = null;
        Panel.ChangeCarHighlight.SceneObject.SetActive(false);
        Panel.Function.CheckSignBtnShow(InGameCarGuideIsDone);
    }
}
