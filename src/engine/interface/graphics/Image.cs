using System.Numerics;
using Tovan.Engine.Maths;
using Tovan.Engine.Picture;

namespace Tovan.Engine.Interface;

/// <summary>A picture, or without one a panel: a box with colour, gradient, round corners, border and soft shadow.</summary>
public class Image : Graphic
{
    /// <summary>Beside the number of the filling in the same byte.</summary>
    private const int ColoursAcross = 16;

    private static readonly int[] s_materialPictures =
        [Material.PropertyId("_Tex_Sample"), Material.PropertyId("_TextureSample0"), Material.PropertyId("_MainTex")];

    private Sprite? _sprite;
    private Colour? _colourBelow;
    private Corners _radius;
    private float _border;
    private Colour _borderColour;
    private float _shadow;
    private Colour _shadowColour;
    private Edges _slice;
    private ImageFill _fill;
    private float _fillAmount = 1;
    private float _fillStart;
    private bool _covers;
    private bool _coloursRunAcross;
    private bool _keepsAspect;
    private (int Width, int Height) _drawnSize;
    private (int Width, int Height) _wantedSize;

    public Sprite? Sprite
    {
        get => _sprite;
        set
        {
            if (!ReferenceEquals(_sprite, value))
            {
                _sprite = value;
                _drawnSize = default;
                MarkLayoutStale();
            }
        }
    }

    /// <summary>The colour runs from <see cref="Graphic.Colour"/> at the top to this at the bottom.</summary>
    public Colour? ColourBelow
    {
        get => _colourBelow;
        set
        {
            _colourBelow = value;
            MarkStale();
        }
    }

    public Corners Radius
    {
        get => _radius;
        set => Set(ref _radius, value);
    }

    /// <summary>Width of the line along the inner edge, canvas units. Only boxes have one.</summary>
    public float Border
    {
        get => _border;
        set => Set(ref _border, value);
    }

    public Colour BorderColour
    {
        get => _borderColour;
        set => Set(ref _borderColour, value);
    }

    /// <summary>How far the soft shadow, or glow, reaches.</summary>
    public float Shadow
    {
        get => _shadow;
        set => Set(ref _shadow, value);
    }

    public Colour ShadowColour
    {
        get => _shadowColour;
        set => Set(ref _shadowColour, value);
    }

    /// <summary>Sides that keep their size when the picture is stretched; zero leaves it to the sprite.</summary>
    public Edges Slice
    {
        get => _slice;
        set => Set(ref _slice, value);
    }

    public ImageFill Fill
    {
        get => _fill;
        set
        {
            _fill = value;
            MarkStale();
        }
    }

    /// <summary>0 to 1 of the picture, in the way that <see cref="Fill"/> says.</summary>
    public float FillAmount
    {
        get => _fillAmount;
        set => Set(ref _fillAmount, float.IsNaN(value) ? 0 : Math.Clamp(value, 0, 1));
    }

    /// <summary>Where a round filling begins: parts of a turn, clockwise from the top.</summary>
    public float FillStart
    {
        get => _fillStart;
        set => Set(ref _fillStart, value);
    }

    /// <summary>Fills the whole rectangle and cuts off what hangs over.</summary>
    public bool Covers
    {
        get => _covers;
        set => Set(ref _covers, value);
    }

    /// <summary>Stays in proportion inside the rectangle.</summary>
    public bool KeepsAspect
    {
        get => _keepsAspect;
        set => Set(ref _keepsAspect, value);
    }

    /// <summary>The second colour lies at the right edge, not at the lower one.</summary>
    public bool ColoursRunAcross
    {
        get => _coloursRunAcross;
        set => Set(ref _coloursRunAcross, value);
    }

    /// <summary>Shows nothing while it has no sprite, in place of a plain box.</summary>
    public bool IsPictureOnly { get; set; }

    public override float PreferredWidth => _sprite ? _sprite.Size.X : 0;

    internal override float MaskRadius => _radius.UpperLeft;

    public void SetNativeSize()
    {
        if (_sprite)
        {
            Rect.AnchorMax = Rect.AnchorMin;
            Rect.SizeDelta = _sprite.Size;
        }
    }

    internal override float PreferredHeightAt(float width) =>
        !_sprite ? 0 : SliceOf(_sprite).IsZero ? width * _sprite.Size.Y / _sprite.Size.X : _sprite.Size.Y;

    internal override void Emit(QuadList into, in PaintState state)
    {
        Rect rect = Rect.Rect;
        if (_shadow > 0)
        {
            AddShadow(into, state, rect);
        }

        if (MaterialPicture() is { } texture)
        {
            AddTexture(into, state, rect, texture);
        }
        else if (_sprite)
        {
            AddPicture(into, state, _keepsAspect ? Fit(rect, _sprite.Size) : rect, _sprite);
        }
        else if (!IsPictureOnly && (Colour.A > 0 || _border > 0 || _colourBelow is { A: > 0 }))
        {
            AddBox(into, state, rect);
        }
    }

    private Edges SliceOf(Sprite sprite) => _slice.IsZero ? sprite.Border : _slice;

    private static Rect Fit(Rect rect, Vector2 size)
    {
        float scale = Math.Min(rect.Width / size.X, rect.Height / size.Y);
        Vector2 fitted = size * scale;
        return new Rect(rect.X + ((rect.Width - fitted.X) / 2), rect.Y + ((rect.Height - fitted.Y) / 2), fitted.X, fitted.Y);
    }

    private Texture? MaterialPicture()
    {
        if (Material is not { IsDestroyed: false } material)
        {
            return null;
        }

        foreach (int id in s_materialPictures)
        {
            if (material.GetTexture(id) is { } texture)
            {
                return texture;
            }
        }

        return null;
    }

    private void AddShadow(QuadList into, in PaintState state, Rect rect)
    {
        float pixels = state.Space.X.Length();
        ref Quad quad = ref into.Add();

        // A little below the box, as if the light came from above.
        Brush.Place(ref quad, state, rect.X, rect.Y + rect.Height - (_shadow * 0.35f), rect.Width, rect.Height);
        quad.Kind = QuadKind.Box;
        quad.Colour = quad.ColourBelow = ColourNames.Fade(ColourNames.Pack(_shadowColour), state.Alpha);
        quad.Softness = _shadow * pixels;
        SetRadius(ref quad, rect, pixels, _shadow * 0.5f);
    }

    private void AddBox(QuadList into, in PaintState state, Rect rect)
    {
        float pixels = state.Space.X.Length();
        ref Quad quad = ref into.Add();
        Brush.Place(ref quad, state, rect.X, rect.Y + rect.Height, rect.Width, rect.Height);
        quad.Kind = QuadKind.Box;
        SetColours(ref quad, state);
        SetRadius(ref quad, rect, pixels, 0);
        quad.BorderColour = ColourNames.Fade(Shade(ColourNames.Pack(_borderColour)), state.Alpha);
        quad.Border = _border > 0 ? Math.Max(1, _border * pixels) : 0;
        SetFill(ref quad, state);
    }

    private void AddTexture(QuadList into, in PaintState state, Rect rect, Texture texture)
    {
        ref Quad quad = ref into.Add();
        Brush.Place(ref quad, state, rect.X, rect.Y + rect.Height, rect.Width, rect.Height);
        into.UseForLast(texture);
        quad.Kind = QuadKind.Texture;
        quad.AtlasWidth = 1;
        quad.AtlasY = texture.IsUpsideDown ? 1 : 0;
        quad.AtlasHeight = texture.IsUpsideDown ? -1 : 1;
        SetColours(ref quad, state);
        SetRadius(ref quad, rect, state.Space.X.Length(), 0);
        SetFill(ref quad, state);
    }

    private void AddPicture(QuadList into, in PaintState state, Rect rect, Sprite sprite)
    {
        if (sprite.Texture is RenderTexture live)
        {
            AddTexture(into, state, rect, live);
            return;
        }

        float pixels = Canvas.Scale;
        ref Quad quad = ref into.Add();
        Brush.Place(ref quad, state, rect.X, rect.Y + rect.Height, rect.Width, rect.Height);
        SetColours(ref quad, state);
        Edges slice = SliceOf(sprite);
        if (!slice.IsZero)
        {
            // Drawn at the canvas's scale, so that a texel of a border is a pixel.
            Vector2 size = sprite.Size * pixels;
            SpritePicture sliced = SpritePictures.Find(sprite, (int)MathF.Round(size.X), (int)MathF.Round(size.Y), covers: false);
            Brush.Fill(into, ref quad, sliced, QuadKind.Picture);
            (quad.Shape0, quad.Shape1, quad.Shape2, quad.Shape3) = (slice.Left * pixels, slice.Top * pixels, slice.Right * pixels, slice.Bottom * pixels);
        }
        else
        {
            (int width, int height) = ChooseSize((int)MathF.Round(quad.Width), (int)MathF.Round(quad.Height));
            Brush.Fill(into, ref quad, SpritePictures.Find(sprite, width, height, _covers), _radius.IsSharp ? QuadKind.Picture : QuadKind.RoundPicture);
            SetRadius(ref quad, rect, state.Space.X.Length(), 0);
        }

        SetFill(ref quad, state);
    }

    /// <summary>While a picture grows or shrinks it is stretched; it is drawn afresh when it has come to rest.</summary>
    private (int Width, int Height) ChooseSize(int width, int height)
    {
        (int, int) now = (width, height);
        if (_drawnSize == default || now == _wantedSize)
        {
            _drawnSize = now;
        }
        else if (now != _drawnSize)
        {
            MarkStale();
        }

        _wantedSize = now;
        return _drawnSize;
    }

    private void SetColours(ref Quad quad, in PaintState state)
    {
        quad.Colour = ColourNames.Fade(Shade(ColourNames.Pack(TintedColour)), state.Alpha);
        quad.ColourBelow = _colourBelow is { } below ? ColourNames.Fade(Shade(ColourNames.Pack(below)), state.Alpha) : quad.Colour;
        quad.Grey = GreyLevel;
    }

    /// <summary>Boxes and pictures that point somewhere are turned round as a whole. Any other picture stays readable: only its form changes sides.</summary>
    private void Mirror(ref Quad quad)
    {
        if (quad.Kind == QuadKind.Box || _sprite is { TurnsWithReading: true })
        {
            quad.OriginX += quad.AcrossX * quad.Width;
            quad.OriginY += quad.AcrossY * quad.Width;
            quad.AcrossX = -quad.AcrossX;
            quad.AcrossY = -quad.AcrossY;
            return;
        }

        if (quad.Kind != QuadKind.Picture)
        {
            (quad.Shape0, quad.Shape1) = (quad.Shape1, quad.Shape0);
            (quad.Shape2, quad.Shape3) = (quad.Shape3, quad.Shape2);
        }

        if (_coloursRunAcross)
        {
            (quad.Colour, quad.ColourBelow) = (quad.ColourBelow, quad.Colour);
        }

        quad.Fill = (byte)((quad.Fill & ColoursAcross) | (int)(_fill switch
        {
            ImageFill.LeftToRight => ImageFill.RightToLeft,
            ImageFill.RightToLeft => ImageFill.LeftToRight,
            _ => _fill,
        }));
    }

    private void SetRadius(ref Quad quad, Rect rect, float pixels, float more)
    {
        float most = Math.Min(rect.Width, rect.Height) / 2;
        quad.Shape0 = Round(_radius.UpperLeft);
        quad.Shape1 = Round(_radius.UpperRight);
        quad.Shape2 = Round(_radius.LowerRight);
        quad.Shape3 = Round(_radius.LowerLeft);

        float Round(float corner) => Math.Min(most, corner < 0 ? most : corner + more) * pixels;
    }

    private void SetFill(ref Quad quad, in PaintState state)
    {
        quad.Fill = (byte)((int)_fill | (_coloursRunAcross ? ColoursAcross : 0));
        if (state.Space.IsMirrored)
        {
            Mirror(ref quad);
        }

        quad.FillAmount = _fillAmount;
        quad.Angle = _fillStart;
    }
}
