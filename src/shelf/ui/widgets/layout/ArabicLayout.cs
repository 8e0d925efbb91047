/*
 * Flips an element's scale, rotation, position, alignments and helper components for right-to-left
 * languages, and can put them back. OnStarted notes whether a flip is needed, and the first
 * OnLateFrame carries it out through Apply. Apply records the present state before Flip, which
 * works from that record, and Revert restores it. Code that changes the direction later has to
 * call Apply or Revert itself.
 */
using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Interface;

namespace Qavi;

/// <summary>Mirrors one element when the language is written from right to left: once, as soon as it has been laid out.</summary>
/// <remarks>Whole screens mirror by themselves; this is for what must turn on its own, such as an arrow.</remarks>
public sealed class ArabicLayout : Component
{
    /// <summary>
    /// Serves both to test for a side and, by exclusive or, to swap left and right.
    /// </summary>
    private const TextAlignment Sides = TextAlignment.Left | TextAlignment.Right;

    private bool needApply;
    private Vector3 recordScale;
    private Quaternion recordRotation;
    private Vector3 recordanchoredPos;
    private TextAlignment recordTextAlignment;
    private ChildAlignment recordLayoutGroupTextAnchor;

    /// <summary>Turns the scale round.</summary>
    public bool scaleXFlip { get; set; }

    /// <summary>Turns the element round.</summary>
    public bool rotationYFlip { get; set; } = true;

    /// <summary>It keeps covering the same area.</summary>
    public bool fixPosByPivot { get; set; } = true;

    public bool textAlignmentFlip { get; set; } = true;

    public bool behaviourEnableFlip { get; set; }

    public List<BehaviourInfo> behaviourInfos { get; set; } = [];

    public bool horizontalLayoutGroupAlignmentFlip { get; set; }

    [Transient]
    public bool IsApply { get; private set; }

    public bool HaveTovanText => GetComponent<TovanText>();

    public bool HaveHorizontalLayoutGroup => GetComponent<RowLayout>();

    public void Apply()
    {
        // A second Apply would record the flipped state as the normal one, and Revert could no
        // longer find the way back.
        if (!IsApply)
        {
            IsApply = true;
            RecordInfo();
            Flip();
        }
    }

    public void Revert()
    {
        if (!IsApply)
        {
            return;
        }

        IsApply = false;
        RectTransform rect = (RectTransform)Transform;
        // Scale, rotation, position and alignments return to the record whether or not their flip
        // was switched on, so changes made to them since Apply are lost.
        rect.LocalScale = recordScale;
        rect.LocalRotation = recordRotation;
        rect.AnchoredPosition = new Vector2(recordanchoredPos.X, recordanchoredPos.Y);
        SwitchBehaviours(isArabic: false);
        if (GetComponent<Text>() is { } text)
        {
            text.Alignment = recordTextAlignment;
        }

        if (GetComponent<LayoutGroup>() is { } group)
        {
            group.Alignment = recordLayoutGroupTextAnchor;
        }
    }

    public void RecordInfo()
    {
        RectTransform rect = (RectTransform)Transform;
        recordScale = rect.LocalScale;
        recordRotation = rect.LocalRotation;
        recordanchoredPos = new Vector3(rect.AnchoredPosition, 0);
        // Without a text the default holds no side, so Flip leaves the alignment alone.
        recordTextAlignment = GetComponent<Text>() is { } text ? text.Alignment : default;
        recordLayoutGroupTextAnchor = GetComponent<LayoutGroup>() is { } group ? group.Alignment : default;
    }

    public void Flip()
    {
        RectTransform rect = (RectTransform)Transform;
        if (scaleXFlip)
        {
            // Taken from the record and not from the present scale, so calling Flip again doesn't
            // turn it back.
            rect.LocalScale = recordScale with { X = -recordScale.X };
        }

        if (rotationYFlip)
        {
            rect.LocalEulerAngles = rect.LocalEulerAngles with { Y = 180 };
        }

        if (fixPosByPivot)
        {
            // The element mirrors about its pivot, which moves its area unless the pivot is in the
            // middle. With width 100, scale 1 and pivot 0 the area would land 100 units too far
            // left, and this gives 1 * 100 * 0.5 * 2 = 100 to the right. A pivot of 0.5 gives 0.
            float by = recordScale.X * rect.Rect.Width * (0.5f - rect.Pivot.X) * 2;
            rect.AnchoredPosition = new Vector2(recordanchoredPos.X + by, recordanchoredPos.Y);
        }

        // Only a text with exactly one side set is swapped; a centred one stays, and the other
        // alignment bits are kept.
        if (textAlignmentFlip && (recordTextAlignment & Sides) is not 0 and not Sides && GetComponent<Text>() is { } text)
        {
            text.Alignment = recordTextAlignment ^ Sides;
        }

        if (behaviourEnableFlip)
        {
            SwitchBehaviours(isArabic: true);
        }

        if (horizontalLayoutGroupAlignmentFlip && GetComponent<RowLayout>() is { } row)
        {
            // The nine alignments count in rows of three, so only the column changes: 3 becomes 5,
            // 5 becomes 3, and 4 stays.
            row.Alignment = GetFlipTextAnchor(row.Alignment);
        }
    }

    /// <summary>Left becomes right.</summary>
    public static ChildAlignment GetFlipTextAnchor(ChildAlignment anchor) => (int)anchor is >= 0 and <= 8 and var cell ? (ChildAlignment)(cell + 2 - (cell % 3 * 2)) : anchor;

    protected override void OnStarted() => needApply = Localisation.IsRightToLeft;

    protected override void OnLateFrame()
    {
        if (needApply)
        {
            // Cleared first, so the flip is tried once for each start and not every frame.
            needApply = false;
            Apply();
        }
    }

    private void SwitchBehaviours(bool isArabic)
    {
        foreach (BehaviourInfo info in behaviourInfos)
        {
            if (info.OwnBehaviour)
            {
                // A component with EnableInArabic set is on only while flipped, one without it
                // only while not. Empty entries are skipped.
                info.OwnBehaviour.Enabled = info.EnableInArabic == isArabic;
            }
        }
    }

    /// <summary>A component that one of the directions does without.</summary>
    [ContentRecord]
    public sealed class BehaviourInfo
    {
        public Component? OwnBehaviour { get; set; }

        public bool EnableInArabic { get; set; }
    }
}
