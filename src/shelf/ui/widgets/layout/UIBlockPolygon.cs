using System.Numerics;
using Tovan.Engine.Interface;

namespace QaviFramework;

/// <summary>Shows nothing and catches pointers inside a polygon; what lies beside it gets them.</summary>
public sealed class UIBlockPolygon : Graphic
{
    /// <summary>The corners in turn, in the element's space.</summary>
    public List<Vector2> Polygon { get; set; } = [];

    /// <summary>Always; it is there for nothing else.</summary>
    public override bool CatchesHits
    {
        get => true;
        set { }
    }

    public bool IsRaycastLocationValid(Vector2 screenPoint) => Rect.TryScreenToLocal(screenPoint, out Vector2 local) && Contains(local);

    public override bool AcceptsHit(Vector2 screenPoint) => IsRaycastLocationValid(screenPoint);

    protected override void BuildShape(Shape shape) => shape.LeaveEmpty();

    /// <summary>A line from the point to one side crosses the edge an odd number of times.</summary>
    private bool Contains(Vector2 point)
    {
        bool isInside = false;
        for (int i = 0, j = Polygon.Count - 1; i < Polygon.Count; j = i++)
        {
            Vector2 a = Polygon[i];
            Vector2 b = Polygon[j];
            if (a.Y > point.Y != b.Y > point.Y && point.X < ((b.X - a.X) * (point.Y - a.Y) / (b.Y - a.Y)) + a.X)
            {
                isInside = !isInside;
            }
        }

        return isInside;
    }
}
