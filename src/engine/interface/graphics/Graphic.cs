using System.Numerics;
using Tovan.Engine.Maths;
using Tovan.Engine.Picture;

namespace Tovan.Engine.Interface;

/// <summary>What an element shows. Without a look of its own: its rectangle in its colour, or the triangles that a subclass adds.</summary>
public abstract class Graphic : Component
{
    private static readonly int s_tintId = Material.PropertyId("_Color0");
    private static readonly int s_alphaId = Material.PropertyId("_Alpha");

    // The few that follow a material, whose values change without a word.
    private static readonly List<Graphic> s_withMaterial = [];

    private Colour _colour = Colour.White;
    private int _materialVersion;
    private byte _greyLevel;
    private Material? _material;
    private Material? _effect;

    // Not among what clones copy: a clone of this graphic makes its own.
    private Material? _ownMaterial;
    private Quad[] _painted = [];
    private int _paintedCount;
    private PaintState _paintedIn;
    private int _paintedGeneration;
    private bool _isStale = true;
    private float _light;

    public Colour Colour
    {
        get => _colour;
        set => Set(ref _colour, value);
    }

    /// <summary>0 in full colour to 255 without any.</summary>
    public byte GreyLevel
    {
        get => _greyLevel;
        set => Set(ref _greyLevel, value);
    }

    /// <summary>Pointers stop here; off, they go through to what lies behind.</summary>
    public virtual bool CatchesHits { get; set; } = true;

    /// <summary>Gives a picture in place of the own one, and with "_Color0" and "_Alpha" a tint.</summary>
    public virtual Material? Material
    {
        get => _material;
        set
        {
            _material = value;
            FollowMaterial();
            MarkStale();
        }
    }

    /// <summary>Blurs, bevels or covers what the graphic shows, with the values that content/shaders/interface.frag names. It costs draw calls of its own.</summary>
    public Material? Effect
    {
        get => _effect;
        set
        {
            _effect = value;
            FollowMaterial();
            MarkStale();
        }
    }

    public RectTransform Rect => SceneObject.UseRectTransform();

    /// <summary>How a control's state lights the element up (1 is white) or darkens it (-1 is black).</summary>
    internal float Light
    {
        get => _light;
        set => Set(ref _light, value);
    }

    /// <summary>How round a mask on this element is, canvas units; negative: as round as can be.</summary>
    internal virtual float MaskRadius => 0;

    /// <summary>Canvas units that the content would like.</summary>
    public virtual float PreferredWidth => 0;

    public virtual float PreferredHeight => PreferredHeightAt(Rect.Width);

    /// <summary>Holes and other shapes for hits: asked only for points inside the rectangle.</summary>
    public virtual bool AcceptsHit(Vector2 screenPoint) => true;

    /// <summary>A material that no other graphic shares: the current one becomes a copy at the first call.</summary>
    public Material UseOwnMaterial()
    {
        if (_ownMaterial is null || !ReferenceEquals(_material, _ownMaterial))
        {
            Material = _ownMaterial = _material is { } shared ? shared.Copy() : new Material("interface");
        }

        return _ownMaterial;
    }

    /// <summary>The next frame builds the shape anew.</summary>
    public void MarkStale()
    {
        _isStale = true;
        Canvases.MarkPictureChanged();
    }

    /// <summary>Paints those anew whose materials have got other values.</summary>
    internal static void FollowMaterials()
    {
        foreach (Graphic graphic in s_withMaterial)
        {
            int version = (graphic._material?.Version ?? 0) + (graphic._effect?.Version ?? 0);
            if (version != graphic._materialVersion)
            {
                graphic._materialVersion = version;
                graphic.MarkStale();
            }
        }
    }

    internal virtual float PreferredHeightAt(float width) => 0;

    internal void Paint(in PaintState state, QuadList into)
    {
        int generation = GlyphPictures.Atlas.Generation + SpritePictures.Atlas.Generation;
        if (!_isStale && _paintedGeneration == generation && IsSame(state, _paintedIn))
        {
            into.Add(_painted.AsSpan(0, _paintedCount));
            return;
        }

        _isStale = false;
        int start = into.Count;
        int textureUses = into.TextureUses;
        Emit(into, state);
        if (_effect is { IsDestroyed: false })
        {
            into.UseFrom(start, _effect);
        }

        if (into.TextureUses != textureUses || GlyphPictures.Atlas.IsFull || SpritePictures.Atlas.IsFull)
        {
            // Bound textures are remembered by place in the list, so these are made anew each time.
            _isStale = true;
            return;
        }

        // SPEED: most of a screen stands still while one text changes; its rectangles are copied as they are.
        ReadOnlySpan<Quad> made = into.From(start);
        if (made.Length > _painted.Length)
        {
            _painted = new Quad[made.Length + (made.Length / 2)];
        }

        made.CopyTo(_painted);
        _paintedCount = made.Length;
        _paintedIn = state;
        _paintedGeneration = generation;
    }

    /// <summary>Adds vertices and triangles in the element's space; without any, the plain rectangle is drawn.</summary>
    protected virtual void BuildShape(Shape shape)
    {
    }

    internal virtual void Emit(QuadList into, in PaintState state)
    {
        Shape shape = Shape.Take();
        BuildShape(shape);
        if (shape.HasTriangles)
        {
            shape.Emit(into, state, this);
        }
        else if (!shape.IsEmptyOnPurpose)
        {
            Brush.Box(into, state, Rect.Rect, Shade(ColourNames.Pack(TintedColour)), GreyLevel);
        }
    }

    protected override void OnEnabled()
    {
        Rect.Graphic = this;
        FollowMaterial();
        Layouts.MarkChanged(Rect);
        MarkStale();
    }

    protected override void OnDisabled()
    {
        if (ReferenceEquals(Rect.Graphic, this))
        {
            Rect.Graphic = null;
        }

        s_withMaterial.Remove(this);
        Layouts.MarkChanged(Rect);
        Canvases.MarkPictureChanged();
    }

    /// <summary>The content's size may have changed.</summary>
    protected void MarkLayoutStale()
    {
        MarkStale();
        if (IsActiveAndEnabled)
        {
            Layouts.MarkChanged(Rect);
        }
    }

    private protected void Set<T>(ref T field, T value) where T : struct, IEquatable<T>
    {
        if (!field.Equals(value))
        {
            field = value;
            MarkStale();
        }
    }

    /// <summary>The colour under a film of white or black, so that see-through panels show it too; what is clear stays clear.</summary>
    internal uint Shade(uint colour)
    {
        float alpha = (colour >> 24) / 255f;
        if (_light == 0 || alpha == 0)
        {
            return colour;
        }

        float film = Math.Abs(_light);
        float whole = alpha + ((1 - alpha) * film);
        float own = alpha * (1 - film) / whole;
        float white = _light > 0 ? 255 * film / whole : 0;
        uint r = (uint)(((colour & 255) * own) + white);
        uint g = (uint)((((colour >> 8) & 255) * own) + white);
        uint b = (uint)((((colour >> 16) & 255) * own) + white);
        return ((uint)((whole * 255) + 0.5f) << 24) | (b << 16) | (g << 8) | r;
    }

    /// <summary>The own colour, as the material tints it.</summary>
    public Colour TintedColour
    {
        get
        {
            if (_material is not { IsDestroyed: false } material)
            {
                return _colour;
            }

            Vector4 tint = material.Has(s_tintId) ? material.GetVector(s_tintId) : Vector4.One;
            tint.W *= material.Has(s_alphaId) ? material.GetFloat(s_alphaId) : 1;
            return Colour.FromVector(_colour.ToVector() * tint);
        }
    }

    private void FollowMaterial()
    {
        s_withMaterial.Remove(this);
        if ((_material ?? _effect) is not null && IsActiveAndEnabled)
        {
            s_withMaterial.Add(this);
        }
    }

    private static bool IsSame(in PaintState a, in PaintState b) =>
        a.Space.Origin == b.Space.Origin && a.Space.X == b.Space.X && a.Space.Y == b.Space.Y && a.Alpha == b.Alpha
        && a.ClipLeft == b.ClipLeft && a.ClipTop == b.ClipTop && a.ClipRight == b.ClipRight && a.ClipBottom == b.ClipBottom
        && a.Space.IsMirrored == b.Space.IsMirrored && a.RoundRadius == b.RoundRadius
        && (a.RoundRadius == 0 || (a.RoundLeft == b.RoundLeft && a.RoundTop == b.RoundTop && a.RoundRight == b.RoundRight && a.RoundBottom == b.RoundBottom));
}
