using System.Numerics;
using QaviFramework;
using Tovan.Core;
using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Engine.Maths;
using Tovan.Engine.Motion;
using Tovan.Vantorra.LogicDefines.Consts;
using Vantorra.Logic.Tutorial;

namespace Tovan.Vantorra.Tutorial;

/// <summary>Points things out: a dark sheet with a hole, a hand, frames, icons of keys to hold, and a line of text. Call it through <see cref="GuideTip"/>.</summary>
public sealed partial class GuideTipPanel
{
    /// <summary>Canvas units between the hole and the text.</summary>
    private const float TextGap = 50;

    /// <summary>Canvas units from where the hand points to its tip.</summary>
    private const float HandReach = 42;

    private readonly List<QTEIcon> qteIconList = [];
    private RectTransform? _guideMaskTargetRtf;
    private Edges? _guideMaskPadding;
    private CanvasGroup _all = null!;

    public void ShowClickTip(Vector2 position, Vector2 offset, bool showCircle, bool isClick)
    {
        ClickTip.AnchoredPosition = position + offset;

        // On a wide button it would cover the words.
        float half = TryGetGuideMaskCenterPos(out Vector2 hole) && hole == position ? GuideMask.Rect.BoundsOf(GuideMask.InnerArea!).Width / 2 : 0;
        Hand.AnchoredPosition = new Vector2(Math.Max(0, half - HandReach - MathF.Abs(offset.X)), 0);

        // The hand comes from the side where there is more room, unless another key lies only there.
        float side = position.X <= 0 ? 0 : 180;
        ClickTip.LocalEulerAngles = new Vector3(0, side, 0);
        if (HidesKey())
        {
            ClickTip.LocalEulerAngles = new Vector3(0, 180 - side, 0);
            if (HidesKey())
            {
                ClickTip.LocalEulerAngles = new Vector3(0, side, 0);
            }
        }

        Circle_1.SceneObject.SetActive(showCircle);
        Circle_2.SceneObject.SetActive(showCircle);
        ClickTip.SceneObject.SetActive(true);
        ClickTip.GetComponent<Animator>()?.SetBool("IsClick", isClick);
    }

    public void HideClickTip() => ClickTip.SceneObject.SetActive(false);

    public bool TryGetGuideMaskCenterPos(out Vector2 position)
    {
        position = default;
        return GuideMask.SceneObject.ActiveSelf && GuideMask.TryGetCenterPos(out position);
    }

    public QTEIcon? AddQTEIcon(string iconName)
    {
        if (QaviFactory.Instantiate<QTEIcon>(QTEIconsContent) is not { } icon)
        {
            return null;
        }

        icon.SetIconIamge(iconName);
        qteIconList.Add(icon);
        return icon;
    }

    public void RemoveQteIcon(QTEIcon icon)
    {
        if (qteIconList.Remove(icon))
        {
            EngineObject.Destroy(icon.OwnerGameObject);
        }
    }

    public void ClearQteIcons()
    {
        foreach (QTEIcon icon in qteIconList)
        {
            EngineObject.Destroy(icon.OwnerGameObject);
        }

        qteIconList.Clear();
    }

    public void ShowGameObjTipBox(SceneObject target)
    {
        GobjTipBox.SetTarget(target);
        GobjTipBox.SceneObject.SetActive(true);
    }

    public void HideGameObjTipBox()
    {
        GobjTipBox.SceneObject.SetActive(false);
        GobjTipBox.SetTarget(null);
    }

    public void ShowUITipBox(RectTransform target, bool showInAni, Edges? padding)
    {
        (UITipBox.TargetUI, UITipBox.targetUIPadding) = (target, padding);
        UITipBox.SceneObject.SetActive(true);
        UITipBox.GetComponent<Animator>()?.SetBool("ShowInAni", showInAni);
    }

    public void HideUITipBox(RectTransform target)
    {
        if (UITipBox.TargetUI == target)
        {
            HideUITipBox();
        }
    }

    public void HideUITipBox()
    {
        UITipBox.SceneObject.SetActive(false);
        (UITipBox.TargetUI, UITipBox.targetUIPadding) = (null, null);
    }

    public void ShowTipText(string text)
    {
        if (GuideMask.InnerArea is { IsDestroyed: false })
        {
            TipText.Value = text;
            TipText.FixMultiLine(null, TipTextRoot, true);
            PlaceTipText();
            TipTextRoot.SceneObject.SetActive(true);
        }
    }

    public void HideTipText() => TipTextRoot.SceneObject.SetActive(false);

    public void ForceHideGuideMask() => GuideMask.SceneObject.SetActive(false);

    public void HideAllUI()
    {
        ForceHideGuideMask();
        ClearQteIcons();
        HideUITipBox();
        HideGameObjTipBox();
    }

    protected override void Initialize()
    {
        _all = OwnerGameObject.GetOrAddComponent<CanvasGroup>();
        ForceHideGuideMask();
        HideGameObjTipBox();
        HideUITipBox();
        HideClickTip();
        HideTipText();
    }

    protected override void OnEnable()
    {
        this.ListenWhileEnabled(GuideEvent.SHOW_GUIDE_MASK, OnShowGuideMask);
        this.ListenWhileEnabled(GuideEvent.HIDE_GUIDE_MASK, OnHideGuideMask);
        this.ListenWhileEnabled(EventName.FORCE_HIDE_GUIDE_MASK, ForceHideGuideMask);
        this.ListenWhileEnabled(EventName.GUIDE_OPEN_SETTING_PANEL, HideUITipBox);
    }

    /// <summary>What is pointed out may be new on its screen, or move: the hole goes with it, and what belongs to the hole too.</summary>
    protected override void OnUpdate(float seconds)
    {
        // Whoever reads the settings is not disturbed: it is there again when he closes them.
        bool isSeen = !Kernel.Inst.UI!.ActiveSelf(PanelName.SettingsPanel);
        (_all.Alpha, _all.CatchesHits) = (isSeen ? 1 : 0, isSeen);
        if (!GuideMask.SceneObject.ActiveSelf || _guideMaskTargetRtf is not { IsDestroyed: false } || !GuideMask.TryGetCenterPos(out Vector2 before))
        {
            return;
        }

        MeasureHole();
        if (GuideMask.TryGetCenterPos(out Vector2 now) && now != before)
        {
            ClickTip.AnchoredPosition += now - before;
            PlaceTipText();
        }
    }

    protected override void OnDestroy() => ClearQteIcons();

    protected override void OnEventOnCloseCarLevelTipAction() => Kernel.Event.Invoke(new TutorialMessage("CloseCarLevelTip"));

    private bool HidesKey()
    {
        Rect hand = OwnerRectTransform.BoundsOf((RectTransform)Hand.GetChild(0));
        return Array.Exists(SceneObject.FindComponents<ButtonKeys>(), key => hand.Contains(OwnerRectTransform.BoundsOf((RectTransform)key.Transform).Centre));
    }

    private void OnShowGuideMask(RectTransform target, Edges? padding)
    {
        GuideMask.SceneObject.SetActive(true);
        (_guideMaskTargetRtf, _guideMaskPadding) = (target, padding);
        MeasureHole();
    }

    private void MeasureHole()
    {
        GuideMask.SetInnerAreaAndPadding(_guideMaskTargetRtf!, _guideMaskPadding);
        GuideMaskEffectCtrl.ResizeEffectRect();
    }

    /// <summary>Above the hole when that lies in the lower half, else below it; never over the edge.</summary>
    private void PlaceTipText()
    {
        Rect sheet = GuideMask.Rect.Rect;
        Rect area = GuideMask.Rect.BoundsOf(GuideMask.InnerArea!);
        Vector2 centre = area.Centre - sheet.Centre;
        bool isLow = centre.Y < 0;
        float side = MathF.Max(0, (sheet.Width - TipTextRoot.Rect.Width) / 2);
        TipTextRoot.Pivot = new Vector2(0.5f, isLow ? 0 : 1);
        TipTextRoot.AnchoredPosition = new Vector2(
            Math.Clamp(centre.X, -side, side), isLow ? centre.Y + (area.Height / 2) + TextGap : centre.Y - (area.Height / 2) - TextGap);
    }

    private void OnHideGuideMask(RectTransform? target)
    {
        if (_guideMaskTargetRtf == target)
        {
            ForceHideGuideMask();
        }
    }
}
