using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Interface;

namespace QaviFramework;

/// <summary>Makes its element as large as its children: all together, or the largest of them.</summary>
public sealed class ContentSizeFilterByChildren : Component
{
    private LayoutGroup? m_LayoutGroup;

    public enum SizeMode
    {
        Add = 0,
        Max = 1,
    }

    public enum FitMode
    {
        Width = 0,
        Height = 1,
        Both = 2,
    }

    public SizeMode Size { get; set; }

    public FitMode fit { get; set; } = FitMode.Height;

    /// <summary>Canvas units, on either axis.</summary>
    public float maxSize { get; set; } = int.MaxValue;

    /// <summary>Between children, unless a row or column says it.</summary>
    public float Space { get; set; }

    /// <summary>Left and right.</summary>
    public Vector2 HorizontalPadding { get; set; }

    /// <summary>Above and below.</summary>
    public Vector2 VerticalPadding { get; set; }

    private RectTransform Rect => (RectTransform)Transform;

    /// <summary>-1 on an axis that this component leaves alone.</summary>
    public float PreferredWidth => fit == FitMode.Height ? -1 : Measure(across: true);

    public float PreferredHeight => fit == FitMode.Width ? -1 : Measure(across: false);

    public void AutoSize()
    {
        if (PreferredWidth is >= 0 and var width && Rect.Width != width)
        {
            Rect.Width = width;
        }

        if (PreferredHeight is >= 0 and var height && Rect.Height != height)
        {
            Rect.Height = height;
        }
    }

    protected override void OnCreated() => m_LayoutGroup = GetComponent<LayoutGroup>();

    protected override void OnEnabled() => AutoSize();

    // The layout runs right after the late callbacks.
    protected override void OnLateFrame() => AutoSize();

    private float Measure(bool across)
    {
        float padding = m_LayoutGroup ? across ? m_LayoutGroup.Padding.Across : m_LayoutGroup.Padding.Down : 0;
        float spacing = m_LayoutGroup is LineLayout line && line is RowLayout == across ? line.Spacing : Space;
        float sum = padding;
        float largest = 0;
        int count = 0;
        for (int i = 0; i < Rect.ChildCount; i++)
        {
            if (Rect.GetChild(i) is not RectTransform child || !child.SceneObject.ActiveSelf || child.SceneObject.IsDying || child.IgnoresLayout)
            {
                continue;
            }

            float size = SizeOf(child, across);
            sum += Math.Max(0, size) + (count++ > 0 ? spacing : 0);
            largest = Math.Max(largest, padding + size);
        }

        Vector2 extra = across ? HorizontalPadding : VerticalPadding;
        return Math.Min(maxSize, extra.X + (Size == SizeMode.Add ? sum : largest) + extra.Y);
    }

    /// <summary>What its text or picture would like; its own size when it has neither.</summary>
    private static float SizeOf(RectTransform child, bool across) =>
        child.SceneObject.GetComponent<Graphic>() is { } graphic && (across ? graphic.PreferredWidth : graphic.PreferredHeight) is > 0 and var wanted
            ? wanted
            : across ? child.Rect.Width : child.Rect.Height;
}
