using System.Numerics;
using Tovan.Engine.Interface;
using Tovan.Engine.Maths;

namespace Tovan.Engine;

/// <summary>The place of an interface element: a rectangle tied to its parent's by anchors, and what it asks of a layout group above it.</summary>
/// <remarks>Canvas units, y up. The local origin is the pivot.</remarks>
public sealed partial class RectTransform : Transform
{
    private Vector2 _anchorMin = new(0.5f);
    private Vector2 _anchorMax = new(0.5f);
    private Vector2 _pivot = new(0.5f);
    private Vector2 _anchoredPosition;
    private Vector2 _sizeDelta = new(100);
    private Vector2 _size = new(100);

    // What code or a layout file asked for; groups may stretch the element, but measure it by this.
    private Vector2 _ownSize = new(100);
    private bool _isPlacing;
    private Edges _margin;
    private float _grow;
    private bool _fitWidth;
    private bool _fitHeight;
    private bool _ignoresLayout;
    private float _mostWidth;
    private float _aspect;
    private bool _shrinks;
    private bool _keepsSides;

    /// <summary>Where the lower left corner hangs on the parent, 0 to 1 on each axis.</summary>
    public Vector2 AnchorMin
    {
        get => _anchorMin;
        set => Set(ref _anchorMin, value);
    }

    public Vector2 AnchorMax
    {
        get => _anchorMax;
        set => Set(ref _anchorMax, value);
    }

    /// <summary>The point of the own rectangle that is placed, turned and scaled about; 0 to 1.</summary>
    public Vector2 Pivot
    {
        get => _pivot;
        set
        {
            if (_pivot != value)
            {
                _pivot = value;
                Place(childrenToo: true);
            }
        }
    }

    /// <summary>From the anchors to the pivot.</summary>
    public Vector2 AnchoredPosition
    {
        get => _anchoredPosition;
        set => Set(ref _anchoredPosition, value);
    }

    public Vector3 AnchoredPosition3D
    {
        get => new(_anchoredPosition, LocalPosition.Z);
        set
        {
            LocalPosition = LocalPosition with { Z = value.Z };
            AnchoredPosition = new Vector2(value.X, value.Y);
        }
    }

    /// <summary>The size beyond what the anchors span: the plain size when they meet in a point.</summary>
    public Vector2 SizeDelta
    {
        get => _sizeDelta;
        set
        {
            _ownSize = value;
            Set(ref _sizeDelta, value);
        }
    }

    /// <summary>From the lower left anchor to the lower left corner. Setting it moves that corner alone.</summary>
    public Vector2 OffsetMin
    {
        get => _anchoredPosition - (_sizeDelta * _pivot);
        set
        {
            Vector2 by = value - OffsetMin;
            _anchoredPosition += by * (Vector2.One - _pivot);
            SizeDelta -= by;
            Place();
        }
    }

    /// <summary>From the upper right anchor to the upper right corner. Setting it moves that corner alone.</summary>
    public Vector2 OffsetMax
    {
        get => _anchoredPosition + (_sizeDelta * (Vector2.One - _pivot));
        set
        {
            Vector2 by = value - OffsetMax;
            _anchoredPosition += by * _pivot;
            SizeDelta += by;
            Place();
        }
    }

    /// <summary>In its own space: the pivot is at zero.</summary>
    public Rect Rect => new(-_pivot.X * _size.X, -_pivot.Y * _size.Y, _size.X, _size.Y);

    /// <summary>Setting keeps the anchors and changes the size delta.</summary>
    public float Width
    {
        get => _size.X;
        set => SizeDelta = SizeDelta with { X = value - (ParentSize.X * (_anchorMax.X - _anchorMin.X)) };
    }

    public float Height
    {
        get => _size.Y;
        set => SizeDelta = SizeDelta with { Y = value - (ParentSize.Y * (_anchorMax.Y - _anchorMin.Y)) };
    }

    /// <summary>Free room that a row or column keeps around the element.</summary>
    public Edges Margin
    {
        get => _margin;
        set => SetWish(ref _margin, value);
    }

    /// <summary>Its share of the room that a row or column has left.</summary>
    public float Grow
    {
        get => _grow;
        set => SetWish(ref _grow, value);
    }

    /// <summary>As wide as its text, picture or children need.</summary>
    public bool FitWidth
    {
        get => _fitWidth;
        set => SetWish(ref _fitWidth, value);
    }

    /// <summary>As high as its text, picture or children need.</summary>
    public bool FitHeight
    {
        get => _fitHeight;
        set => SetWish(ref _fitHeight, value);
    }

    /// <summary>At most this wide, however long its content is; 0: no limit.</summary>
    public float MostWidth
    {
        get => _mostWidth;
        set => SetWish(ref _mostWidth, value);
    }

    /// <summary>Width for each unit of height. The side without a size of its own follows the other; 0: both are free.</summary>
    public float Aspect
    {
        get => _aspect;
        set => SetWish(ref _aspect, value);
    }

    /// <summary>Gives way in a row or column where room is missing, without taking more than it needs.</summary>
    public bool Shrinks
    {
        get => _shrinks;
        set => SetWish(ref _shrinks, value);
    }

    /// <summary>Left stays left in here where screens are mirrored for languages from right to left: for maps, steering and the like.</summary>
    public bool KeepsSides
    {
        get => _keepsSides;
        set
        {
            _keepsSides = value;
            Canvases.MarkPictureChanged();
        }
    }

    /// <summary>Stands by its anchors even below a layout group.</summary>
    public bool IgnoresLayout
    {
        get => _ignoresLayout;
        set => SetWish(ref _ignoresLayout, value);
    }

    /// <summary>Something that matters more stands there: neither drawn nor met by pointers and keys, with all below it. Its place is kept, and its motion goes on.</summary>
    public bool IsCovered
    {
        get;
        set
        {
            if (field != value)
            {
                field = value;
                Canvases.MarkPictureChanged();
            }
        }
    }

    internal Vector2 OwnSize => _ownSize;

    // The components of this element that layout, painting and hits ask for. They enter and leave themselves.
    // SPEED: the walks over a whole screen must not search component lists.
    internal Graphic? Graphic { get; set; }

    internal LayoutGroup? Group { get; set; }

    internal CanvasGroup? AlphaGroup { get; set; }

    internal Mask? Mask { get; set; }

    internal Canvas? OwnCanvas { get; set; }

    /// <summary>Drawn this much larger about its middle, without touching its scale: the give of a pressed button.</summary>
    internal float DrawnScale { get; set; } = 1;

    /// <summary>Drawn this much fainter with all below it: how controls fade in and out.</summary>
    public float DrawnAlpha { get; internal set; } = 1;

    /// <summary>What the last measuring found, for the group above.</summary>
    internal Vector2 Preferred;

    internal bool IsLayoutQueued { get; set; }

    private bool IsInWindow => Canvas.RootOf(this) is { Space: CanvasSpace.Window };

    private Vector2 ParentSize => Parent is RectTransform parent ? parent._size : Vector2.Zero;

    /// <summary>Lower left, upper left, upper right, lower right.</summary>
    public void GetWorldCorners(Span<Vector3> corners)
    {
        Rect rect = Rect;
        corners[0] = TransformPoint(new Vector3(rect.X, rect.Y, 0));
        corners[1] = TransformPoint(new Vector3(rect.X, rect.Y + rect.Height, 0));
        corners[2] = TransformPoint(new Vector3(rect.X + rect.Width, rect.Y + rect.Height, 0));
        corners[3] = TransformPoint(new Vector3(rect.X + rect.Width, rect.Y, 0));
    }

    /// <summary>The box around another element, in this one's space, where both are seen.</summary>
    public Rect BoundsOf(RectTransform other)
    {
        // Only there do places on the screen differ from those in the world: where sides are kept.
        bool isMirrored = Localisation.IsRightToLeft && other.IsInWindow && IsInWindow;
        Affine here = isMirrored ? Canvases.SpaceInside(this) : default;
        Affine there = isMirrored ? Canvases.SpaceInside(other) : default;
        Rect rect = other.Rect;
        Vector2 min = new(float.MaxValue);
        Vector2 max = new(float.MinValue);
        for (int i = 0; i < 4; i++)
        {
            Vector2 corner = new(i < 2 ? rect.X : rect.XMax, i % 2 == 0 ? rect.Y : rect.YMax);
            if (!isMirrored || !here.TryInvert(there.Apply(corner.X, corner.Y), out Vector2 place))
            {
                Vector3 local = InverseTransformPoint(other.TransformPoint(new Vector3(corner, 0)));
                place = new Vector2(local.X, local.Y);
            }

            min = Vector2.Min(min, place);
            max = Vector2.Max(max, place);
        }

        return new Rect(min.X, min.Y, max.X - min.X, max.Y - min.Y);
    }

    /// <summary>From this element's space to the window (pixels, origin lower left).</summary>
    internal Vector2 LocalToScreen(Vector2 local, Canvas canvas)
    {
        if (canvas.Space != CanvasSpace.Window)
        {
            return canvas.WorldToScreen(TransformPoint(new Vector3(local, 0)));
        }

        Vector2 pixel = Canvases.SpaceInside(this).Apply(local.X, local.Y);
        return new Vector2(pixel.X, Drawing.Window.Height - pixel.Y);
    }

    /// <summary>A pointer in its middle would meet it, and nothing that lies over it.</summary>
    public bool IsReachable => Canvas.RootOf(this) is { } canvas && Canvases.FindFirst(LocalToScreen(Rect.Centre, canvas))?.IsChildOf(this) == true;

    /// <summary>From a window point (pixels, origin lower left) into this element's space. False when no canvas is above it.</summary>
    public bool TryScreenToLocal(Vector2 screenPoint, out Vector2 local)
    {
        local = default;
        if (Canvas.RootOf(this) is not { } canvas)
        {
            return false;
        }

        if (canvas.Space == CanvasSpace.Window)
        {
            return Canvases.SpaceInside(this).TryInvert(new Vector2(screenPoint.X, Drawing.Window.Height - screenPoint.Y), out local);
        }

        if (!canvas.TryScreenToWorld(screenPoint, out Vector3 world))
        {
            return false;
        }

        Vector3 point = InverseTransformPoint(world);
        local = new Vector2(point.X, point.Y);
        return true;
    }

    public bool ContainsScreenPoint(Vector2 screenPoint) => TryScreenToLocal(screenPoint, out Vector2 local) && Rect.Contains(local);

    /// <summary>Lays out this element and all below it at once, so that sizes can be read in the same call.</summary>
    public void LayoutNow() => Layouts.RunFor(this);

    /// <summary>Fills the parent, less the distances.</summary>
    public void FillParent(Edges inset = default)
    {
        AnchorMin = Vector2.Zero;
        AnchorMax = Vector2.One;
        OffsetMin = new Vector2(inset.Left, inset.Bottom);
        OffsetMax = new Vector2(-inset.Right, -inset.Top);
    }

    /// <summary>Sets one side of the size from a layout, whatever was asked for.</summary>
    internal void SetLaidOutWidth(float width)
    {
        float delta = width - (ParentSize.X * (_anchorMax.X - _anchorMin.X));
        if (_sizeDelta.X != delta)
        {
            _sizeDelta.X = delta;
            Place();
        }
    }

    internal void SetLaidOutHeight(float height)
    {
        float delta = height - (ParentSize.Y * (_anchorMax.Y - _anchorMin.Y));
        if (_sizeDelta.Y != delta)
        {
            _sizeDelta.Y = delta;
            Place();
        }
    }

    /// <summary>Puts the left edge at a distance from the parent's left edge; a group's child hangs on the upper left corner.</summary>
    internal void SetLaidOutLeft(float left, float width)
    {
        _anchorMin.X = _anchorMax.X = 0;
        _sizeDelta.X = width;
        _anchoredPosition.X = left + (_pivot.X * width);
        Place();
    }

    internal void SetLaidOutTop(float top, float height)
    {
        _anchorMin.Y = _anchorMax.Y = 1;
        _sizeDelta.Y = height;
        _anchoredPosition.Y = -top - ((1 - _pivot.Y) * height);
        Place();
    }

    /// <summary>For motion: moves the element without asking for a new layout.</summary>
    public void MoveTo(Vector2 anchoredPosition)
    {
        _anchoredPosition = anchoredPosition;
        Place();
    }

    protected override void OnLocalPoseSet()
    {
        if (!_isPlacing)
        {
            Vector2 reference = AnchorPoint();
            _anchoredPosition = new Vector2(LocalPosition.X, LocalPosition.Y) - reference;
            Canvases.MarkPictureChanged();
        }
    }

    protected override void OnParentSet(bool keepsLocalPose)
    {
        if (keepsLocalPose)
        {
            _anchoredPosition = new Vector2(LocalPosition.X, LocalPosition.Y) - AnchorPoint();
        }

        Place();
        Layouts.MarkChanged(this);
        Canvases.MarkPictureChanged();
    }

    protected override Transform CreateSame() => new RectTransform();

    protected override void CopyLocal(Transform from)
    {
        if (from is RectTransform rect)
        {
            _anchorMin = rect._anchorMin;
            _anchorMax = rect._anchorMax;
            _pivot = rect._pivot;
            _anchoredPosition = rect._anchoredPosition;
            _sizeDelta = rect._sizeDelta;
            _ownSize = rect._ownSize;
            _size = rect._size;
            _margin = rect._margin;
            _grow = rect._grow;
            _fitWidth = rect._fitWidth;
            _fitHeight = rect._fitHeight;
            _ignoresLayout = rect._ignoresLayout;
            _mostWidth = rect._mostWidth;
            _aspect = rect._aspect;
            _shrinks = rect._shrinks;
            _keepsSides = rect._keepsSides;
        }

        _isPlacing = true;
        base.CopyLocal(from);
        _isPlacing = false;
    }

    protected override void OnEnabled()
    {
        Layouts.MarkChanged(this);
        Canvases.MarkPictureChanged();
    }

    protected override void OnDisabled()
    {
        Layouts.MarkChanged(this);
        Canvases.MarkPictureChanged();
    }

    protected override void OnChildrenChanged()
    {
        Layouts.MarkChanged(this);
        Canvases.MarkPictureChanged();
    }

    private void Set(ref Vector2 field, Vector2 value)
    {
        if (field != value)
        {
            field = value;
            Place();
            Layouts.MarkChanged(this);
        }
    }

    private void SetWish<T>(ref T field, T value) where T : struct, IEquatable<T>
    {
        if (!field.Equals(value))
        {
            field = value;
            Layouts.MarkChanged(this);
        }
    }

    private Vector2 AnchorPoint()
    {
        if (Parent is not RectTransform parent)
        {
            return Vector2.Zero;
        }

        Vector2 anchor = _anchorMin + ((_anchorMax - _anchorMin) * _pivot);
        return (anchor - parent._pivot) * parent._size;
    }

    private void Place(bool childrenToo = false)
    {
        Vector2 position = AnchorPoint() + _anchoredPosition;
        Vector2 size = (ParentSize * (_anchorMax - _anchorMin)) + _sizeDelta;
        _isPlacing = true;
        LocalPosition = new Vector3(position, LocalPosition.Z);
        _isPlacing = false;
        Canvases.MarkPictureChanged();
        if (size == _size && !childrenToo)
        {
            return;
        }

        _size = size;
        for (int i = 0; i < ChildCount; i++)
        {
            if (GetChild(i) is RectTransform child)
            {
                child.Place();
            }
        }

        if (Graphic is { } graphic)
        {
            graphic.MarkStale();
        }

        Layouts.MarkResized(this);
    }
}
