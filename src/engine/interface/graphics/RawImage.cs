using Tovan.Engine.Maths;
using Tovan.Engine.Picture;

namespace Tovan.Engine.Interface;

/// <summary>A texture as it is: what a camera sees, a generated picture. Each different one costs a draw call.</summary>
public class RawImage : Graphic
{
    private Texture? _texture;
    private Rect _part = new(0, 0, 1, 1);
    private Corners _radius;
    private bool _ignoresAlpha;

    public Texture? Texture
    {
        get => _texture;
        set
        {
            _texture = value;
            MarkStale();
        }
    }

    /// <summary>The part of the texture that is shown, 0 to 1 from the lower left.</summary>
    public Rect Part
    {
        get => _part;
        set => Set(ref _part, value);
    }

    public Corners Radius
    {
        get => _radius;
        set => Set(ref _radius, value);
    }

    /// <summary>For pictures whose alpha was never meant to be seen.</summary>
    public bool IgnoresAlpha
    {
        get => _ignoresAlpha;
        set => Set(ref _ignoresAlpha, value);
    }

    public override float PreferredWidth => _texture ? _texture.Width : 0;

    public void SetNativeSize()
    {
        if (_texture)
        {
            Rect.AnchorMax = Rect.AnchorMin;
            Rect.SizeDelta = new System.Numerics.Vector2(_texture.Width, _texture.Height);
        }
    }

    internal override float MaskRadius => _radius.UpperLeft;

    internal override float PreferredHeightAt(float width) => _texture ? width * _texture.Height / _texture.Width : 0;

    internal override void Emit(QuadList into, in PaintState state)
    {
        Rect rect = Rect.Rect;
        if (!_texture)
        {
            Brush.Box(into, state, rect, Shade(ColourNames.Pack(TintedColour)), GreyLevel);
            return;
        }

        ref Quad quad = ref into.Add();
        Brush.Place(ref quad, state, rect.X, rect.Y + rect.Height, rect.Width, rect.Height);
        into.UseForLast(_texture);
        quad.Kind = QuadKind.Texture;
        quad.Layer = (byte)(_ignoresAlpha ? 2 : 0);
        quad.Colour = quad.ColourBelow = ColourNames.Fade(Shade(ColourNames.Pack(TintedColour)), state.Alpha);
        quad.Grey = GreyLevel;
        quad.AtlasX = _part.X;
        quad.AtlasWidth = _part.Width;
        quad.AtlasY = _texture.IsUpsideDown ? _part.Y + _part.Height : 1 - _part.Y - _part.Height;
        quad.AtlasHeight = _texture.IsUpsideDown ? -_part.Height : _part.Height;
        float most = Math.Min(rect.Width, rect.Height) / 2;
        float pixels = state.Space.X.Length();
        quad.Shape0 = Round(_radius.UpperLeft);
        quad.Shape1 = Round(_radius.UpperRight);
        quad.Shape2 = Round(_radius.LowerRight);
        quad.Shape3 = Round(_radius.LowerLeft);

        float Round(float corner) => Math.Min(most, corner < 0 ? most : corner) * pixels;
    }
}
