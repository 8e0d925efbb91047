/*
 * Points at the ranked tab with a highlight box and a text bubble while there are new modes and no
 * car is waiting to be driven. InitGuideComp makes both parts hidden, TryShowNewModeGuide decides
 * about them whenever the panel is enabled, and opening the ranked page puts them away.
 */
using System.Numerics;
using cfg;
using Tovan.Engine;
using Tovan.Vantorra.TovanUIExtend;

namespace Tovan.Vantorra.GamingPeripheralSystem;

// A hint at the ranked modes, once they are open.
public partial class SelectModePanel
{
    private SceneObject? BtnRankModeHighlight;
    private WeakGuideTextInfo? GuideInfo_NewMode;
    private bool InNewModeGuide;

    private void InitGuideComp()
    {
        // Without a ranked tab both parts stay null, and the null checks in the methods below turn
        // showing and hiding into nothing.
        if (_commonTabList.FindTabItemByModeSelectType(ModeSelectType.RankedMatch) is not (>= 0 and var index))
        {
            return;
        }

        Transform tab = _commonTabList.Get(index).Tf;
        BtnRankModeHighlight = WeakGUideUtils.InstantiateHighlightBox(tab);
        GuideInfo_NewMode = WeakGUideUtils.InstantiateWeakGuideTextInfo(tab);
        if (GuideInfo_NewMode is { } bubble)
        {
            (bubble.LayoutType, bubble.TextKey, bubble.CanHideByClick, bubble.AutoHide) = (ELayout.TopLeft, "WeakGuideText_1", false, false);
            RectTransform place = (RectTransform)bubble.Transform;
            place.AnchorMin = place.AnchorMax = Vector2.Zero;
            place.AnchoredPosition = new Vector2(0, -5);
        }

        BtnRankModeHighlight?.SetActive(false);
    }

    private void TryShowNewModeGuide()
    {
        if (HallModule.HasNewModes && !Hall.HasCarToRoamWith)
        {
            ShowNewModeGuide();
        }
        else
        {
            HideNewModeGuide();
        }
    }

    private void ShowNewModeGuide()
    {
        // The flag keeps a second enabling of the panel from starting the text again.
        if (!InNewModeGuide)
        {
            InNewModeGuide = true;
            BtnRankModeHighlight?.SetActive(true);
            GuideInfo_NewMode?.ShowText();
        }
    }

    private void HideNewModeGuide()
    {
        if (InNewModeGuide)
        {
            BtnRankModeHighlight?.SetActive(false);
            GuideInfo_NewMode?.HideText();
            GuideInfo_NewMode?.DestroyPreviewTextMono();
        }
    }

    private void OnClickNewModeGuideTargetTab()
    {
        // The modes are remembered as seen only if the hint was really shown here. If a waiting
        // car held it back, they stay new for a later opening.
        if (InNewModeGuide)
        {
            HallModule.RememberNewModes();
        }

        HideNewModeGuide();
    }
}
