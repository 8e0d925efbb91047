using System.Globalization;
using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Interface;

namespace Qavi;

/// <summary>A filled polygon through its children, each of which is pulled towards the middle by a value: a chart of abilities.</summary>
public class PolygonUIMesh : Graphic
{
    /// <summary>Canvas units from the middle to a corner with the value 1.</summary>
    public float radius => Math.Max(Math.Abs(Rect.Rect.Width), Math.Abs(Rect.Rect.Height)) / 2;

    /// <summary>Makes corners for that many values, counter-clockwise from the top. Fewer than three make no polygon.</summary>
    public void Initialize(int num)
    {
        if (num < 3)
        {
            return;
        }

        for (int i = 0; i < num; i++)
        {
            Transform corner;
            if (i < Rect.ChildCount)
            {
                corner = Rect.GetChild(i);
            }
            else
            {
                corner = new SceneObject(i.ToString(CultureInfo.InvariantCulture), typeof(RectTransform)).Transform;
                corner.SetParent(Rect);
                corner.LocalScale = Vector3.One;
            }

            corner.SceneObject.SetActive(true);
            corner.LocalPosition = DirectionOf(i, num) * radius;
        }
    }

    /// <summary>Set all values first, then mark the chart stale.</summary>
    /// <param name="index">A corner that there is.</param>
    /// <param name="v">0 to 1.</param>
    public void SetAblityValue(int index, float v)
    {
        if ((uint)index < (uint)Rect.ChildCount)
        {
            Rect.GetChild(index).LocalPosition = DirectionOf(index, Rect.ChildCount) * (radius * v);
        }
    }

    protected override void BuildShape(Shape shape)
    {
        shape.LeaveEmpty();
        if (Rect.ChildCount < 3)
        {
            return;
        }

        // A fan around the middle: a hollow corner must not be bridged.
        shape.AddVertex(Vector2.Zero, Colour);
        for (int i = 0; i < Rect.ChildCount; i++)
        {
            Vector3 corner = Rect.GetChild(i).LocalPosition;
            shape.AddVertex(new Vector2(corner.X, corner.Y), Colour);
        }

        for (int i = 0; i < Rect.ChildCount; i++)
        {
            shape.AddTriangle(0, i + 1, ((i + 1) % Rect.ChildCount) + 1);
        }
    }

    // The parts of a turn are whole degrees: a polygon whose corners don't share 360 evenly is a little open.
    private static Vector3 DirectionOf(int index, int count)
    {
        (float sin, float cos) = MathF.SinCos(index * (360 / count) * MathF.PI / 180);
        return new Vector3(-sin, cos, 0);
    }
}
