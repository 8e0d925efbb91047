/*
 * Draws a filled polygon whose corners are the places of its handles. InitPoint sets the outermost
 * corners on a circle, and InitHandlers then makes one handle for each, so it should be called
 * second. Every frame PlaceHandlers moves the handles between the middle and their corners, and
 * BuildShape reads the polygon from where they stand.
 */
using System.Globalization;
using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Engine.Maths;

namespace Qavi;

/// <summary>A chart of several axes that makes its own corners, with a handle on each.</summary>
public class RadarChart : Image
{
    /// <summary>Canvas units from the middle to a corner.</summary>
    private const float Reach = 100;

    /// <summary>
    /// Outer corners; the handle with the same index moves along the line from the middle to its
    /// corner.
    /// </summary>
    private readonly List<RectTransform> _points = [];
    private readonly List<RadarChartHandler> _handlers = [];

    public int PointCount { get; set; }

    public Vector2 PointSize { get; set; } = new(10);

    public Sprite? PointSprite { get; set; }

    public Colour PointColor { get; set; } = Colour.White;

    /// <summary>How far out each handle stands, 0 to 1.</summary>
    public float[] HandlerRadio { get; set; } = [];

    /// <summary>Makes the corners anew, counter-clockwise from the top.</summary>
    public void InitPoint()
    {
        _points.ForEach(static point => Destroy(point.SceneObject));
        _points.Clear();
        for (int i = 0; i < PointCount; i++)
        {
            RectTransform point = AddElement("Point", i);
            (float sin, float cos) = MathF.SinCos((MathF.PI / 2) + (i * 2 * MathF.PI / PointCount));
            // Four points stand at about (0, 100), (-100, 0), (0, -100) and (100, 0).
            point.AnchoredPosition = new Vector2(cos, sin) * Reach;
            _points.Add(point);
        }
    }

    /// <summary>
    /// Sprite, colour and size are read only here, so a later change to them needs another call.
    /// </summary>
    public void InitHandlers()
    {
        _handlers.ForEach(static handler => Destroy(handler.SceneObject));
        _handlers.Clear();
        for (int i = 0; i < PointCount; i++)
        {
            SceneObject element = AddElement("Handler", i).SceneObject;
            // Must come before the sprite and colour are set: the handler skips both when it finds
            // no Image.
            element.AddComponent<Image>();
            RadarChartHandler handler = element.AddComponent<RadarChartHandler>();
            handler.ChangeSprite(PointSprite);
            handler.ChangeColor(PointColor);
            handler.SetSize(PointSize);
            handler.SetScale(Vector3.One);
            _handlers.Add(handler);
        }

        PlaceHandlers();
    }

    protected override void OnFrame()
    {
        PlaceHandlers();
        MarkStale();
    }

    protected override void BuildShape(Shape shape)
    {
        shape.LeaveEmpty();
        foreach (RadarChartHandler handler in _handlers)
        {
            Vector3 place = handler.Transform.LocalPosition;
            shape.AddVertex(new Vector2(place.X, place.Y), Colour);
        }

        for (int i = 1; i < _handlers.Count - 1; i++)
        {
            // A fan around the first handle: five handles give (0, 2, 1), (0, 3, 2) and (0, 4, 3),
            // and fewer than three give nothing.
            shape.AddTriangle(0, i + 1, i);
        }
    }

    private RectTransform AddElement(string name, int index)
    {
        SceneObject element = new(name + index.ToString(CultureInfo.InvariantCulture), typeof(RectTransform));
        element.Transform.SetParent(Transform, keepWorldPose: false);
        return (RectTransform)element.Transform;
    }

    private void PlaceHandlers()
    {
        // HandlerRadio counts only with exactly one value for each handle; otherwise they all
        // stand at the outer corners. A value of 0.5 moves (0, 100) to (0, 50).
        bool isScaled = HandlerRadio.Length == _handlers.Count;
        for (int i = 0; i < _handlers.Count && i < _points.Count; i++)
        {
            _handlers[i].SetPos(_points[i].AnchoredPosition * (isScaled ? HandlerRadio[i] : 1));
        }
    }
}
