using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Engine.Maths;

namespace Qavi;

/// <summary>Covers everything but a hole over one element: there players see and press what is meant.</summary>
public class GuideMask : Graphic
{
    private RectTransform? _innerArea;

    /// <summary>The hole.</summary>
    public RectTransform? InnerArea
    {
        get => _innerArea;
        set => _innerArea = value;
    }

    /// <param name="innerArea">What the hole lies over.</param>
    /// <param name="padding">Makes the hole smaller, and with negative numbers larger. Refused when nothing would be left.</param>
    public void SetInnerAreaAndPadding(RectTransform innerArea, Edges? padding = null)
    {
        Rect hole = Rect.BoundsOf(innerArea);
        if (padding is { } inset)
        {
            if (hole.Width > inset.Across && hole.Height > inset.Down)
            {
                hole = new Rect(hole.X + inset.Left, hole.Y + inset.Bottom, hole.Width - inset.Across, hole.Height - inset.Down);
            }
            else
            {
                Log.Error("Padding is too large!");
            }
        }

        Vector2 place = hole.Centre - Rect.Rect.Centre;
        if (_innerArea!.AnchoredPosition == place && _innerArea.SizeDelta == hole.Size)
        {
            return;
        }

        _innerArea.AnchorMin = _innerArea.AnchorMax = new Vector2(0.5f);
        _innerArea.AnchoredPosition = place;
        _innerArea.SizeDelta = hole.Size;
        MarkStale();
    }

    public bool TryGetCenterPos(out Vector2 pos)
    {
        pos = _innerArea ? _innerArea.AnchoredPosition : Vector2.Zero;
        return _innerArea;
    }

    public override bool AcceptsHit(Vector2 screenPoint) => !_innerArea || !_innerArea.ContainsScreenPoint(screenPoint);

    protected override void BuildShape(Shape shape)
    {
        if (!_innerArea)
        {
            return;
        }

        AddCorners(shape, Rect.Rect);
        AddCorners(shape, Rect.BoundsOf(_innerArea));
        for (int i = 0; i < 4; i++)
        {
            int next = (i + 1) % 4;
            shape.AddTriangle(i, next, 4 + i);
            shape.AddTriangle(next, 4 + next, 4 + i);
        }
    }

    private void AddCorners(Shape shape, Rect rect)
    {
        shape.AddVertex(new Vector2(rect.X, rect.YMax), Colour);
        shape.AddVertex(rect.Min, Colour);
        shape.AddVertex(new Vector2(rect.XMax, rect.Y), Colour);
        shape.AddVertex(rect.Max, Colour);
    }
}
