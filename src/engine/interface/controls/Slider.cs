using System.Numerics;

namespace Tovan.Engine.Interface;

/// <summary>A value that is dragged between two ends.</summary>
public class Slider : Selectable, IDragReady, IDrag
{
    private float _value;
    private float _min;
    private float _max = 1;
    private bool _isWhole;

    // Kept while the slider is not seen: a file may name the value before the range that has room for it.
    private float? _asked;

    public float Min
    {
        get => _min;
        set
        {
            _min = value;
            Set(_asked ?? _value, tells: false);
        }
    }

    public float Max
    {
        get => _max;
        set
        {
            _max = value;
            Set(_asked ?? _value, tells: false);
        }
    }

    /// <summary>Only whole numbers.</summary>
    public bool IsWhole
    {
        get => _isWhole;
        set
        {
            _isWhole = value;
            Set(_asked ?? _value, tells: false);
        }
    }

    public bool IsUpright { get; set; }

    /// <summary>Starts at the right or upper end.</summary>
    public bool IsReversed { get; set; }

    public float Value
    {
        get => _value;
        set => Ask(value, tells: true);
    }

    /// <summary>0 to 1.</summary>
    public float NormalisedValue
    {
        get => _max == _min ? 0 : (_value - _min) / (_max - _min);
        set => Value = _min + (value * (_max - _min));
    }

    /// <summary>Reaches from the start to the value; can be replaced at any time.</summary>
    public RectTransform? Fill { get; set; }

    /// <summary>Stands at the value.</summary>
    public RectTransform? Handle { get; set; }

    public Listeners<float> Changed { get; } = new();

    public void SetSilently(float value) => Ask(value, tells: false);

    public override void OnPointerDown(PointerEvent pointer)
    {
        base.OnPointerDown(pointer);
        Follow(pointer);
    }

    // A press on a slider in a list belongs to the slider: it drags at once.
    public void OnDragReady(PointerEvent pointer)
    {
    }

    public void OnDrag(PointerEvent pointer) => Follow(pointer);

    /// <summary>Puts fill and handle where the value says; after replacing them by code.</summary>
    public void ShowValue()
    {
        float share = IsReversed ? 1 - NormalisedValue : NormalisedValue;
        int axis = IsUpright ? 1 : 0;
        if (Fill)
        {
            Vector2 min = Fill.AnchorMin;
            Vector2 max = Fill.AnchorMax;
            min[axis] = IsReversed ? share : 0;
            max[axis] = IsReversed ? 1 : share;
            Fill.AnchorMin = min;
            Fill.AnchorMax = max;
        }

        if (Handle)
        {
            Vector2 min = Handle.AnchorMin;
            Vector2 max = Handle.AnchorMax;
            min[axis] = max[axis] = share;
            Handle.AnchorMin = min;
            Handle.AnchorMax = max;
        }
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        _asked = null;
        ShowValue();
    }

    private void Ask(float value, bool tells)
    {
        _asked = IsActiveAndEnabled ? null : value;
        Set(value, tells);
    }

    private void Set(float value, bool tells)
    {
        value = float.IsNaN(value) ? _min : Math.Clamp(value, Math.Min(_min, _max), Math.Max(_min, _max));
        value = _isWhole ? MathF.Round(value) : value;
        if (_value == value)
        {
            return;
        }

        _value = value;
        ShowValue();
        if (tells)
        {
            Changed.Invoke(value);
        }
    }

    private void Follow(PointerEvent pointer)
    {
        if (CanInteract && HandleTrack.TryGetShare(Rect, Handle, IsUpright, pointer.Position, out float share))
        {
            NormalisedValue = Math.Clamp(IsReversed ? 1 - share : share, 0, 1);
        }
    }
}
