/*
 * Keeps an arrow image stretched from pa to pb, setting its place, turn and length anew each
 * frame. All three elements must be assigned before the component starts.
 */
using System.Globalization;
using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Interface;

namespace Qavi;

/// <summary>Draws an arrow from one element to another, to try out layouts.</summary>
public sealed class TestDrawLine : Component
{
    private const float Thickness = 10;

    public Image? arrow { get; set; }

    public RectTransform? pa { get; set; }

    public RectTransform? pb { get; set; }

    /// <summary>Degrees from the way between the two to straight down.</summary>
    public float GetAngle()
    {
        Vector2 way = new(pb!.Position.X - pa!.Position.X, pb.Position.Y - pa.Position.Y);
        Vector2 down = -Vector2.UnitY;
        // The angle is signed: a way straight right gives -90. Two elements at almost the same
        // place have no direction, so they give 0.
        return way.LengthSquared() < 1e-15f ? 0 : MathF.Atan2((way.X * down.Y) - (way.Y * down.X), Vector2.Dot(way, down)) * 180 / MathF.PI;
    }

    protected override void OnStarted() => Log.Info(string.Create(
        CultureInfo.InvariantCulture,
        $"A点  Transform P:({pa!.Position.X},{pa.Position.Y}) RectTransform P :({pa.AnchoredPosition.X},{pa.AnchoredPosition.Y})"));

    protected override void OnFrame()
    {
        RectTransform rect = arrow!.Rect;
        rect.Position = pa!.Position;
        // GetAngle measures from the way to straight down, while the arrow turns from down to the
        // way, hence the minus: a way to the right turns it by +90.
        rect.LocalEulerAngles = new Vector3(0, 0, -GetAngle());
        rect.SizeDelta = new Vector2(Thickness, Vector2.Distance(pa.AnchoredPosition, pb!.AnchoredPosition));
    }
}
