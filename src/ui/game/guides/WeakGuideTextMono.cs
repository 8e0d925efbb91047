using System.Numerics;
using Qavi;
using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Engine.Motion;

namespace Tovan.Vantorra.TovanUIExtend;

/// <summary>The bubble of a hint. It grows away from its anchor, follows it, and goes by a tap or by itself.</summary>
public sealed class WeakGuideTextMono : Component
{
    private WeakGuideTextInfo? curWeakGuideTextInfo;
    private bool autoHide;

    // Seconds of game time.
    private double autoHideTime;

    public RectTransform? ContenttRtf { get; set; }

    public TovanText? WeakGuideText { get; set; }

    public RectTransform? BGRtf { get; set; }

    [Transient]
    public Action? EventOnButtonClick { get; set; }

    [Transient]
    public bool IsShowing { get; private set; }

    public void ShowText(WeakGuideTextInfo? info)
    {
        if (!info)
        {
            return;
        }

        curWeakGuideTextInfo = info;
        Hang(info.LayoutType);
        BGRtf!.LocalScale = info.BGRotating;
        if (Transform.Parent is RectTransform parent)
        {
            RectTransform own = (RectTransform)Transform;
            own.AnchorMin = own.AnchorMax = parent.Pivot;
        }

        FixPos();
        WeakGuideText!.Key = info.TextKey;
        ChangeShowStatus(true);
        if (info.TextKey.Length > 0)
        {
            WeakGuideText.FixMultiLine(rootRtf: ContenttRtf);
        }

        autoHide = info.AutoHide;
        autoHideTime = Clock.Time + info.AutoHideTimeSec;
        if (info.ShowAni && GetComponent<Animator>() is { } animator)
        {
            animator.SetTrigger("ShowInAni");
        }
    }

    /// <summary>Nothing when the bubble serves another anchor by now.</summary>
    public void HideText(WeakGuideTextInfo? info)
    {
        if (!info || info == curWeakGuideTextInfo)
        {
            ChangeShowStatus(false);
        }
    }

    /// <summary>Goes where its anchor is.</summary>
    public void FixPos()
    {
        if (curWeakGuideTextInfo && Transform.Parent is { } parent)
        {
            Vector3 place = parent.InverseTransformPoint(curWeakGuideTextInfo.Transform.Position);
            ((RectTransform)Transform).AnchoredPosition = new Vector2(place.X, place.Y);
        }
    }

    public void ChangeShowStatus(bool show)
    {
        IsShowing = show;
        BGRtf!.SceneObject.SetActive(show);
        WeakGuideText!.SceneObject.SetActive(show);
    }

    public void OnButtonClick()
    {
        WeakGuideTextInfo? info = curWeakGuideTextInfo;
        if (info && !info.CanHideByClick)
        {
            return;
        }

        HideText(info);
        EventOnButtonClick?.Invoke();
        if (info)
        {
            info.OnClickText?.Invoke();
        }
    }

    protected override void OnCreated()
    {
        if (GetComponent<Button>() is { } button)
        {
            button.Clicked.Add(OnButtonClick);
        }
    }

    protected override void OnDestroyed()
    {
        if (GetComponent<Button>() is { } button)
        {
            button.Clicked.Remove(OnButtonClick);
        }
    }

    protected override void OnFrame()
    {
        // Below something else it cannot be read: its time waits.
        autoHideTime += ContenttRtf is { IsCovered: true } ? Clock.DeltaTime : 0;
        if (autoHide && Clock.Time > autoHideTime)
        {
            autoHide = false;
            ChangeShowStatus(false);
        }
    }

    private void Hang(ELayout corner)
    {
        (Vector2 point, ChildAlignment alignment)? place = corner switch
        {
            ELayout.TopLeft => (new Vector2(0, 1), ChildAlignment.UpperLeft),
            ELayout.TopRight => (new Vector2(1, 1), ChildAlignment.UpperRight),
            ELayout.BottomLeft => (new Vector2(0, 0), ChildAlignment.LowerLeft),
            ELayout.BottomRight => (new Vector2(1, 0), ChildAlignment.LowerRight),
            _ => null,
        };
        if (place is { } found)
        {
            ContenttRtf!.Pivot = ContenttRtf.AnchorMin = ContenttRtf.AnchorMax = found.point;
            if (ContenttRtf.GetComponent<LayoutGroup>() is { } group)
            {
                group.Alignment = found.alignment;
            }
        }
    }
}
