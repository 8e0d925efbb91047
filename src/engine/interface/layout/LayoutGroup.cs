namespace Tovan.Engine.Interface;

/// <summary>Places the children of its element; hidden, ignored and dying ones are passed over.</summary>
public abstract class LayoutGroup : Component
{
    private Edges _padding;
    private ChildAlignment _alignment;
    private bool _isReversed;

    public Edges Padding
    {
        get => _padding;
        set => Set(ref _padding, value);
    }

    public ChildAlignment Alignment
    {
        get => _alignment;
        set
        {
            if (_alignment != value)
            {
                _alignment = value;
                MarkChanged();
            }
        }
    }

    /// <summary>The last child comes first.</summary>
    public bool IsReversed
    {
        get => _isReversed;
        set => Set(ref _isReversed, value);
    }

    public RectTransform Rect => SceneObject.UseRectTransform();

    /// <summary>0, 0.5 or 1 of the free room that goes before the children.</summary>
    private protected float AlignAcross => (int)_alignment % 3 * 0.5f;

    private protected float AlignDown => (int)_alignment / 3 * 0.5f;

    internal abstract float MeasureWidth();

    internal abstract void ArrangeWidth();

    internal abstract float MeasureHeight();

    internal abstract void ArrangeHeight();

    protected override void OnEnabled()
    {
        Rect.Group = this;
        MarkChanged();
    }

    protected override void OnDisabled()
    {
        if (ReferenceEquals(Rect.Group, this))
        {
            MarkChanged();
            Rect.Group = null;
        }
    }

    protected void MarkChanged()
    {
        if (IsActiveAndEnabled)
        {
            Layouts.MarkChanged(Rect);
        }
    }

    private protected void Set<T>(ref T field, T value) where T : struct, IEquatable<T>
    {
        if (!field.Equals(value))
        {
            field = value;
            MarkChanged();
        }
    }

    private protected RectTransform? Child(int index) =>
        Transform.GetChild(_isReversed ? Transform.ChildCount - 1 - index : index) is RectTransform child && Layouts.TakesPart(child) ? child : null;
}
