using System.Runtime.InteropServices;

namespace Tovan.Engine.Interface;

/// <summary>What an element inherits from those above it while a screen is painted.</summary>
[StructLayout(LayoutKind.Auto)]
internal struct PaintState
{
    public Affine Space;
    public float Alpha;
    public float ClipLeft, ClipTop, ClipRight, ClipBottom;

    public readonly bool IsClippedAway => ClipRight <= ClipLeft || ClipBottom <= ClipTop;

    public readonly bool Sees(System.Numerics.Vector2 pixel) =>
        pixel.X >= ClipLeft && pixel.X < ClipRight && pixel.Y >= ClipTop && pixel.Y < ClipBottom;

    public void Clip(RectTransform rect)
    {
        Maths.Rect area = rect.Rect;
        System.Numerics.Vector2 a = Space.Apply(area.X, area.Y);
        System.Numerics.Vector2 b = Space.Apply(area.X + area.Width, area.Y + area.Height);
        ClipLeft = Math.Max(ClipLeft, MathF.Round(Math.Min(a.X, b.X)));
        ClipTop = Math.Max(ClipTop, MathF.Round(Math.Min(a.Y, b.Y)));
        ClipRight = Math.Min(ClipRight, MathF.Round(Math.Max(a.X, b.X)));
        ClipBottom = Math.Min(ClipBottom, MathF.Round(Math.Max(a.Y, b.Y)));
    }
}
