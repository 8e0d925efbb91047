using System.Numerics;
using Tovan.Engine.Interface;

namespace Qavi;

/// <summary>A button that also tells of double clicks, and of clicks that did not move. What lies around it can still be scrolled.</summary>
public class EnhancedScrollButton : Button, IDragBegin, IDrag, IDragEnd
{
    private double _lastClickTime;
    private Vector2 _pointerDownPos;
    private bool _isPressed;

    public Listeners<PointerEvent> OnDoubleClick { get; } = new();

    public Listeners<PointerEvent> OnUnmovableClick { get; } = new();

    /// <summary>Seconds.</summary>
    public float doubleClickTimeThreshold { get; set; } = 0.7f;

    /// <summary>Pixels.</summary>
    public float unmovableClickDistThreshold { get; set; } = 10;

    public override void OnPointerDown(PointerEvent pointer)
    {
        base.OnPointerDown(pointer);
        _isPressed = true;
        _pointerDownPos = pointer.Position;
    }

    public override void OnPointerUp(PointerEvent pointer)
    {
        base.OnPointerUp(pointer);
        if (_isPressed)
        {
            _isPressed = false;
            if (Vector2.Distance(pointer.Position, _pointerDownPos) < unmovableClickDistThreshold)
            {
                OnUnmovableClick.Invoke(pointer);
            }
        }
    }

    public override void OnPointerClick(PointerEvent pointer)
    {
        base.OnPointerClick(pointer);
        double time = pointer.ClickTime;
        if (_lastClickTime > 0 && time - _lastClickTime < doubleClickTimeThreshold)
        {
            OnDoubleClick.Invoke(pointer);

            // A third click begins anew.
            time = 0;
        }

        _lastClickTime = time;
    }

    public void OnDragBegin(PointerEvent pointer) => GetComponent<ScrollView>()?.OnDragBegin(pointer);

    public void OnDrag(PointerEvent pointer) => GetComponent<ScrollView>()?.OnDrag(pointer);

    public void OnDragEnd(PointerEvent pointer) => GetComponent<ScrollView>()?.OnDragEnd(pointer);
}
