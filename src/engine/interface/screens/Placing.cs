using System.Numerics;
using System.Runtime.CompilerServices;

namespace Tovan.Engine.Interface;

/// <summary>What a layout file says about an element's place, kept together: each attribute may come alone and later, as in <c>Face.w="88"</c>.</summary>
internal sealed class Placing
{
    private static readonly ConditionalWeakTable<RectTransform, Placing> s_all = [];

    private readonly RectTransform _rect;
    private Vector2 _anchorMin = new(0, 1);
    private Vector2 _anchorMax = new(0, 1);
    private Edges _margin;
    private Vector2 _shift;
    private float _width = float.NaN;
    private float _height = float.NaN;

    private Placing(RectTransform rect) => _rect = rect;

    private bool IsInGroup => !_rect.IgnoresLayout && _rect.Parent is { } parent && parent.SceneObject.GetComponent<LayoutGroup>() is not null;

    public static Placing Of(RectTransform rect)
    {
        if (!s_all.TryGetValue(rect, out Placing? placing))
        {
            s_all.Add(rect, placing = new Placing(rect));
        }

        return placing;
    }

    /// <summary>A new element: as large as its content, in the upper left corner.</summary>
    public static void Begin(RectTransform rect) => Of(rect).Apply();

    /// <summary>Takes over what a copy of a template looks like, so that single values can be changed.</summary>
    public static void Adopt(RectTransform rect)
    {
        if (s_all.TryGetValue(rect, out _))
        {
            return;
        }

        Placing placing = Of(rect);
        (placing._anchorMin, placing._anchorMax) = (rect.AnchorMin, rect.AnchorMax);
        placing._width = rect.FitWidth ? float.NaN : rect.OwnSize.X;
        placing._height = rect.FitHeight ? float.NaN : rect.OwnSize.Y;
        Vector2 low = rect.OffsetMin;
        Vector2 high = rect.OffsetMax;
        placing._margin = placing.IsInGroup ? rect.Margin : new Edges(
            rect.AnchorMin.X < 0.5f ? low.X : 0,
            rect.AnchorMax.Y > 0.5f ? -high.Y : 0,
            rect.AnchorMax.X > 0.5f ? -high.X : 0,
            rect.AnchorMin.Y < 0.5f ? low.Y : 0);
        if (!placing.IsInGroup)
        {
            // What hangs in the middle has no edge to keep away from: its place is a shift.
            bool isMiddle = rect.AnchorMin.X == 0.5f && rect.AnchorMax.X == 0.5f;
            bool isHalfway = rect.AnchorMin.Y == 0.5f && rect.AnchorMax.Y == 0.5f;
            placing._shift = new Vector2(isMiddle ? rect.AnchoredPosition.X : 0, isHalfway ? -rect.AnchoredPosition.Y : 0);
        }
    }

    /// <summary>"fill", a side, a corner, or the centre. Inside a group the element then stands free of it.</summary>
    public void SetAnchor(string text)
    {
        (_anchorMin, _anchorMax) = text switch
        {
            "fill" => (Vector2.Zero, Vector2.One),
            "top" => (new Vector2(0, 1), Vector2.One),
            "bottom" => (Vector2.Zero, new Vector2(1, 0)),
            "left" => (Vector2.Zero, new Vector2(0, 1)),
            "right" => (new Vector2(1, 0), Vector2.One),
            "top-left" => Point(0, 1),
            "top-centre" => Point(0.5f, 1),
            "top-right" => Point(1, 1),
            "middle-left" => Point(0, 0.5f),
            "centre" => Point(0.5f, 0.5f),
            "middle-right" => Point(1, 0.5f),
            "bottom-left" => Point(0, 0),
            "bottom-centre" => Point(0.5f, 0),
            "bottom-right" => Point(1, 0),
            _ => throw new FormatException($"'{text}' is no place: fill, top, bottom, left, right, centre, or a corner such as top-left"),
        };
        _rect.IgnoresLayout = true;
        Apply();
    }

    public void SetMargin(Edges margin)
    {
        _margin = margin;
        Apply();
    }

    public void SetX(float x)
    {
        _shift.X = x;
        Apply();
    }

    public void SetY(float y)
    {
        _shift.Y = y;
        Apply();
    }

    public void SetWidth(float width)
    {
        _width = width;
        Apply();
    }

    public void SetHeight(float height)
    {
        _height = height;
        Apply();
    }

    private static (Vector2 Min, Vector2 Max) Point(float x, float y) => (new Vector2(x, y), new Vector2(x, y));

    private void Apply()
    {
        _rect.FitWidth = float.IsNaN(_width);
        _rect.FitHeight = float.IsNaN(_height);
        Vector2 size = new(float.IsNaN(_width) ? 0 : _width, float.IsNaN(_height) ? 0 : _height);

        // Always: the root of a template does not know yet where it will stand.
        _rect.Margin = _margin;
        if (IsInGroup)
        {
            _rect.AnchorMin = _rect.AnchorMax = new Vector2(0, 1);
            _rect.SizeDelta = size;
            return;
        }

        _rect.AnchorMin = _anchorMin;
        _rect.AnchorMax = _anchorMax;

        // An element hangs on its anchor by the same point of its own, so that it grows away from the edge.
        Vector2 pivot = new(_anchorMin.X == _anchorMax.X ? _anchorMin.X : 0.5f, _anchorMin.Y == _anchorMax.Y ? _anchorMin.Y : 0.5f);
        _rect.Pivot = pivot;
        bool fillsWidth = _anchorMin.X != _anchorMax.X;
        bool fillsHeight = _anchorMin.Y != _anchorMax.Y;
        _rect.SizeDelta = new Vector2(fillsWidth ? -_margin.Across : size.X, fillsHeight ? -_margin.Down : size.Y);
        _rect.AnchoredPosition = new Vector2(
            (_margin.Left * (1 - pivot.X)) - (_margin.Right * pivot.X) + _shift.X,
            (_margin.Bottom * (1 - pivot.Y)) - (_margin.Top * pivot.Y) - _shift.Y);
    }
}
