using System.Numerics;

namespace Tovan.Engine.Interface;

/// <summary>Shows which part of a long content is seen, and moves it. 0 is the left or lower end.</summary>
public class ScrollBar : Selectable, IDrag, IDragReady
{
    private float _value;
    private float _handleSize = 0.2f;
    private float _grabbedAt;

    public bool IsUpright { get; set; } = true;

    public float Value
    {
        get => _value;
        set => Set(value, tells: true);
    }

    /// <summary>The seen part of the content, 0 to 1.</summary>
    public float HandleSize
    {
        get => _handleSize;
        set
        {
            _handleSize = float.IsNaN(value) ? 1 : Math.Clamp(value, 0.04f, 1);
            ShowValue();
        }
    }

    public RectTransform? Handle { get; set; }

    public Listeners<float> Changed { get; } = new();

    public void SetSilently(float value) => Set(value, tells: false);

    public void OnDragReady(PointerEvent pointer)
    {
        float at = ShareAt(pointer.Position);
        float start = _value * (1 - _handleSize);

        // Beside the handle the bar jumps there; on it, it stays under the finger.
        _grabbedAt = at >= start && at <= start + _handleSize ? at - start : _handleSize / 2;
        OnDrag(pointer);
    }

    public void OnDrag(PointerEvent pointer)
    {
        if (CanInteract && _handleSize < 1)
        {
            Value = (ShareAt(pointer.Position) - _grabbedAt) / (1 - _handleSize);
        }
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        ShowValue();
    }

    private void Set(float value, bool tells)
    {
        value = float.IsNaN(value) ? 0 : Math.Clamp(value, 0, 1);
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

    private float ShareAt(Vector2 screenPoint) => HandleTrack.TryGetShare(Rect, Handle, IsUpright, screenPoint, out float share) ? share : 0;

    private void ShowValue()
    {
        if (!Handle)
        {
            return;
        }

        int axis = IsUpright ? 1 : 0;
        Vector2 min = Vector2.Zero;
        Vector2 max = Vector2.One;
        min[axis] = _value * (1 - _handleSize);
        max[axis] = min[axis] + _handleSize;
        Handle.AnchorMin = min;
        Handle.AnchorMax = max;
    }
}
