using System.Numerics;
using System.Runtime.InteropServices;

namespace Tovan.Engine.Interface;

/// <summary>What an element inherits from those above it while a screen is painted.</summary>
[StructLayout(LayoutKind.Auto)]
internal struct PaintState
{
    public Affine Space;
    public float Alpha;
    public float ClipLeft, ClipTop, ClipRight, ClipBottom;

    /// <summary>The innermost round mask, in pixels; without one the radius is 0.</summary>
    public float RoundLeft, RoundTop, RoundRight, RoundBottom, RoundRadius;

    public readonly bool IsClippedAway => ClipRight <= ClipLeft || ClipBottom <= ClipTop;

    public readonly bool Sees(Vector2 pixel) =>
        pixel.X >= ClipLeft && pixel.X < ClipRight && pixel.Y >= ClipTop && pixel.Y < ClipBottom && (RoundRadius <= 0 || IsInsideRound(pixel));

    public void Clip(RectTransform rect)
    {
        Maths.Rect area = rect.Rect;
        Vector2 a = Space.Apply(area.X, area.Y);
        Vector2 b = Space.Apply(area.X + area.Width, area.Y + area.Height);
        ClipLeft = Math.Max(ClipLeft, MathF.Round(Math.Min(a.X, b.X)));
        ClipTop = Math.Max(ClipTop, MathF.Round(Math.Min(a.Y, b.Y)));
        ClipRight = Math.Min(ClipRight, MathF.Round(Math.Max(a.X, b.X)));
        ClipBottom = Math.Min(ClipBottom, MathF.Round(Math.Max(a.Y, b.Y)));
        if (rect.Graphic?.MaskRadius is { } radius and not 0)
        {
            float most = Math.Min(area.Width, area.Height) / 2;
            (RoundLeft, RoundRight) = (Math.Min(a.X, b.X), Math.Max(a.X, b.X));
            (RoundTop, RoundBottom) = (Math.Min(a.Y, b.Y), Math.Max(a.Y, b.Y));
            RoundRadius = (radius < 0 ? most : Math.Min(most, radius)) * Space.Y.Length();
        }
    }

    private readonly bool IsInsideRound(Vector2 pixel)
    {
        Vector2 half = new((RoundRight - RoundLeft) / 2, (RoundBottom - RoundTop) / 2);
        Vector2 corner = Vector2.Abs(pixel - new Vector2(RoundLeft, RoundTop) - half) - half + new Vector2(RoundRadius);
        return corner.X <= 0 || corner.Y <= 0 || corner.LengthSquared() <= RoundRadius * RoundRadius;
    }
}
