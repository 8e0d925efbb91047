using System.Numerics;
using Tovan.Engine.Maths;

namespace Tovan.Engine.Interface;

/// <summary>Puts rectangles of an element's space into the list.</summary>
internal static class Brush
{
    /// <summary>Places a rectangle; upright ones end on whole pixels, so that edges stay sharp and neighbours meet.</summary>
    public static void Place(ref Quad quad, in PaintState state, float left, float top, float width, float height)
    {
        Affine space = state.Space;
        if (space.IsPlain)
        {
            // Both edges are rounded, never the width: equal gaps stay equal.
            float x = MathF.Round(space.Origin.X + (left * space.X.X));
            float y = MathF.Round(space.Origin.Y + (top * space.Y.Y));
            quad.OriginX = x;
            quad.OriginY = y;
            quad.AcrossX = 1;
            quad.DownY = 1;
            quad.Width = Math.Max(1, MathF.Round(space.Origin.X + ((left + width) * space.X.X)) - x);
            quad.Height = Math.Max(1, MathF.Round(space.Origin.Y + ((top - height) * space.Y.Y)) - y);
        }
        else
        {
            Vector2 origin = space.Apply(left, top);
            float wide = Math.Max(1e-4f, space.X.Length());
            float high = Math.Max(1e-4f, space.Y.Length());
            quad.OriginX = origin.X;
            quad.OriginY = origin.Y;
            quad.AcrossX = space.X.X / wide;
            quad.AcrossY = space.X.Y / wide;
            quad.DownX = -space.Y.X / high;
            quad.DownY = -space.Y.Y / high;
            quad.Width = width * wide;
            quad.Height = height * high;
        }

        Clip(ref quad, state);
    }

    public static void Clip(ref Quad quad, in PaintState state)
    {
        quad.ClipLeft = state.ClipLeft;
        quad.ClipTop = state.ClipTop;
        quad.ClipRight = state.ClipRight;
        quad.ClipBottom = state.ClipBottom;
        quad.RoundLeft = state.RoundLeft;
        quad.RoundTop = state.RoundTop;
        quad.RoundRight = state.RoundRight;
        quad.RoundBottom = state.RoundBottom;
        quad.RoundRadius = state.RoundRadius;
    }

    public static void Box(QuadList into, in PaintState state, Rect rect, uint colour, byte grey)
    {
        ref Quad quad = ref into.Add();
        Place(ref quad, state, rect.X, rect.Y + rect.Height, rect.Width, rect.Height);
        quad.Kind = QuadKind.Box;
        quad.Colour = quad.ColourBelow = ColourNames.Fade(colour, state.Alpha);
        quad.Grey = grey;
    }

    /// <summary>A sprite's pixels onto a rectangle that is already placed.</summary>
    /// <param name="kind">How a picture of the atlas is drawn.</param>
    public static void Fill(QuadList into, ref Quad quad, in SpritePicture picture, QuadKind kind)
    {
        if (picture.Own is { } texture)
        {
            into.UseForLast(texture);
            quad.Kind = QuadKind.Texture;
            quad.Layer = picture.Layer;
            quad.AtlasWidth = quad.AtlasHeight = 1;
            return;
        }

        quad.Kind = kind;
        quad.AtlasX = picture.X;
        quad.AtlasY = picture.Y;
        quad.AtlasWidth = picture.Width;
        quad.AtlasHeight = picture.Height;
        quad.Layer = picture.Layer;
    }
}
