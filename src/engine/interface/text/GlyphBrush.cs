using System.Numerics;

namespace Tovan.Engine.Interface;

/// <summary>Draws letters: upright ones stand on whole pixel rows and in quarter pixel columns, as they were rasterised.</summary>
internal readonly ref struct GlyphBrush
{
    /// <summary>Larger letters are stretched: the atlas has no room for them.</summary>
    private const int LargestQuarterPixels = 360 * 4;

    private readonly QuadList _into;
    private readonly ref readonly PaintState _state;
    private readonly byte _grey;
    private readonly float _scale;

    public GlyphBrush(QuadList into, in PaintState state, byte grey)
    {
        _into = into;
        _state = ref state;
        _grey = grey;
        _scale = state.Space.IsPlain ? state.Space.X.X : state.Space.X.Length();
    }

    public void Draw(in PlacedGlyph glyph, float left, float top, uint colour)
    {
        float wanted = glyph.Size * _scale * 4;
        int quarterPixels = Math.Clamp((int)MathF.Round(wanted), 1, LargestQuarterPixels);
        float stretch = Math.Max(1, wanted / LargestQuarterPixels);
        Vector2 pen = _state.Space.Apply(left + glyph.X, top - glyph.Baseline);
        bool isPlain = _state.Space.IsPlain && stretch == 1;
        int shift = 0;
        if (isPlain)
        {
            float quarters = MathF.Floor((pen.X * 4) + 0.5f);
            pen = new Vector2(MathF.Floor(quarters / 4), MathF.Round(pen.Y));
            shift = (int)(quarters - (pen.X * 4));
        }

        // Weighted as the eye does; RGBA with red lowest.
        bool isDark = ((colour & 255) * 3) + (((colour >> 8) & 255) * 6) + ((colour >> 16) & 255) < 1280;
        GlyphPicture picture = GlyphPictures.Find(glyph.Face, glyph.Glyph, quarterPixels, shift, isDark);
        if (picture.Width == 0)
        {
            return;
        }

        if (isPlain && IsHidden(pen, picture))
        {
            return;
        }

        ref Quad quad = ref _into.Add();
        if (isPlain)
        {
            quad.OriginX = pen.X + picture.Left;
            quad.OriginY = pen.Y + picture.Top;
            quad.AcrossX = quad.DownY = 1;
        }
        else
        {
            Vector2 across = _state.Space.X / Math.Max(1e-4f, _scale) * stretch;
            Vector2 down = -_state.Space.Y / Math.Max(1e-4f, _state.Space.Y.Length()) * stretch;
            Vector2 origin = pen + (across * picture.Left) + (down * picture.Top);
            (quad.OriginX, quad.OriginY) = (origin.X, origin.Y);
            (quad.AcrossX, quad.AcrossY) = (across.X, across.Y);
            (quad.DownX, quad.DownY) = (down.X, down.Y);
        }

        quad.Width = picture.Width;
        quad.Height = picture.Height;
        quad.AtlasX = picture.X;
        quad.AtlasY = picture.Y;
        quad.Layer = picture.Layer;
        quad.Colour = quad.ColourBelow = ColourNames.Fade(colour, _state.Alpha);
        quad.Grey = _grey;
        Brush.Clip(ref quad, _state);
    }

    private bool IsHidden(Vector2 pen, in GlyphPicture picture) =>
        pen.X + picture.Left >= _state.ClipRight || pen.X + picture.Left + picture.Width <= _state.ClipLeft
        || pen.Y + picture.Top >= _state.ClipBottom || pen.Y + picture.Top + picture.Height <= _state.ClipTop;
}
