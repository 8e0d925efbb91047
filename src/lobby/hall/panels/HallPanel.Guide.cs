using Tovan.Core.Extends;
using Tovan.Engine;
using Tovan.Vantorra.LogicDefines.Enums;
using Tovan.Vantorra.LogicDefines.Interfaces;

namespace Tovan.Vantorra.GamingPeripheralSystem;

// A hint at the mode button, once more modes are open.
public partial class HallPanel
{
    private bool InNewModeGuide;

    protected override void OnEventOnEifficiendTipAction() => WeakGuide_Eifficiend.ShowText();

    private void InitGuideComp()
    {
        BtnModeHighlight.SetActive(false);
        (GuideInfo_NewMode.AutoHide, GuideInfo_NewMode.CanHideByClick) = (false, false);
        (WeakGuide_Eifficiend.TextKey, WeakGuide_Eifficiend.LayoutType) = ("WeakGuideText_2", TovanUIExtend.ELayout.BottomRight);
        MatchTipUI.SetActive(false);
    }

    /// <summary>Who is about to play a ranked match, or to learn it, knows of it. In a team the leader chooses.</summary>
    private void TryShowNewModeGuide()
    {
        GameMode mode = (GameMode)Hall.CurGameMode;
        Hall.HasCarToRoamWith &= mode != GameMode.FreeRoamWaitingRoom;

        // One hand at a time.
        bool isShownStart = Kernel.Inst.GetModule<INewbieGuideManager>() is { IsCompletedGuide: true, CompleteEnforceMatch: false };
        string? hint = Hall.HasCarToRoamWith ? "WeakGuideText_3" : HallModule.HasNewModes && !mode.IsRanking() && !isShownStart ? "WeakGuideText_1" : null;
        if (hint is not null && Hall.IsLeader(OwnUid))
        {
            if (GuideInfo_NewMode.TextKey != hint)
            {
                HideNewModeGuide();
            }

            GuideInfo_NewMode.TextKey = hint;
            ShowNewModeGuide().Forget();
        }
        else
        {
            HideNewModeGuide();
        }
    }

    private async GameTask ShowNewModeGuide()
    {
        if (InNewModeGuide)
        {
            return;
        }

        InNewModeGuide = true;
        await GameTask.NextFrame();
        if (InNewModeGuide && !DestroyToken.IsCancellationRequested)
        {
            BtnModeHighlight.SetActive(true);
            GuideInfo_NewMode.ShowText();
        }
    }

    private void HideNewModeGuide()
    {
        if (InNewModeGuide)
        {
            InNewModeGuide = false;
            BtnModeHighlight.SetActive(false);
            GuideInfo_NewMode.HideText();
            GuideInfo_NewMode.DestroyPreviewTextMono();
        }
    }
}
