using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Interface;

namespace Qavi;

/// <summary>A scrolled picture such as a map: it also tells of two fingers that spread or pinch, and of clicks that moved nothing.</summary>
public class EnhancedScrollRect : ScrollView, IPointerDown, IPointerUp, IPointerExit
{
    /// <summary>A notch of the wheel, in the measure of a pinch.</summary>
    private const float WheelZoom = 0.1f;

    private const float MostZoom = 4;

    private int _touchNum;
    private float _preX;
    private float _preY;
    private Vector2 _pointerDownPos;
    private bool _isPressed;
    private PointerEvent? _dragging;

    /// <summary>Pixels.</summary>
    public float unmovableClickDistThreshold { get; set; } = 10;

    /// <summary>How far the fingers moved apart since the last frame, as a share of the content's width. The mouse wheel does the same.</summary>
    public Listeners<float> OnZoomGesture { get; } = new();

    public Listeners<PointerEvent> OnUnmovableClick { get; } = new();

    /// <summary>Zooms the content. While it is shown the gestures move it, and what lies under them stays there.</summary>
    public Slider? ZoomSlider { get; set; }

    private bool CanZoom => ZoomSlider && ZoomSlider.IsActiveAndEnabled;

    public override void OnDragBegin(PointerEvent pointer)
    {
        if (Input.Touches.Count <= 1)
        {
            _dragging = pointer;
            base.OnDragBegin(pointer);
        }
    }

    public override void OnDrag(PointerEvent pointer)
    {
        int touches = Input.Touches.Count;
        if (touches >= 2)
        {
            _touchNum = touches;
        }
        else if (touches == 1 && _touchNum >= 2)
        {
            // The second finger has just lifted: begin here, so that the content does not jump.
            _touchNum = touches;
            base.OnDragBegin(pointer);
        }
        else
        {
            base.OnDrag(pointer);
        }
    }

    public override void OnWheel(PointerEvent pointer)
    {
        if (OnZoomGesture.Count > 0 || CanZoom)
        {
            Zoom(pointer.Wheel * WheelZoom, pointer.Position);
        }
        else
        {
            base.OnWheel(pointer);
        }
    }

    public void OnPointerDown(PointerEvent pointer)
    {
        if (Input.Touches.Count <= 1)
        {
            _isPressed = true;
            _pointerDownPos = pointer.Position;
        }
    }

    public void OnPointerUp(PointerEvent pointer)
    {
        if (_isPressed)
        {
            _isPressed = false;
            if (Vector2.Distance(pointer.Position, _pointerDownPos) < unmovableClickDistThreshold)
            {
                OnUnmovableClick.Invoke(pointer);
            }
        }
    }

    public void OnPointerExit(PointerEvent pointer) => _isPressed = false;

    /// <summary>What is in the middle stays there.</summary>
    /// <param name="part">0 shows the content as large as it is, 1 as near as it gets.</param>
    public void ZoomTo(float part)
    {
        float scale = 1 + ((MostZoom - 1) * Math.Clamp(part, 0, 1));
        Content!.AnchoredPosition *= scale / Content.LocalScale.X;
        Content.LocalScale = new Vector3(scale, scale, 1);
        DragOnFromHere();
    }

    protected override void OnFrame()
    {
        if (Input.Touches is not [var first, var second])
        {
            return;
        }

        float x = Math.Abs(first.Position.X - second.Position.X);
        float y = Math.Abs(first.Position.Y - second.Position.Y);
        if (Content && first.Phase == TouchPhase.Moved && second.Phase == TouchPhase.Moved)
        {
            Zoom((x + y - _preX - _preY) / (Content.Rect.Width * 0.9f), (first.Position + second.Position) / 2);
        }

        _preX = x;
        _preY = y;
    }

    private void Zoom(float by, Vector2 screenPoint)
    {
        OnZoomGesture.Invoke(by);
        if (CanZoom && Content && Content.TryScreenToLocal(screenPoint, out Vector2 held))
        {
            ZoomSlider!.Value += by;
            Content.TryScreenToLocal(screenPoint, out Vector2 now);
            Content.AnchoredPosition += (now - held) * new Vector2(Content.LocalScale.X, Content.LocalScale.Y);
            DragOnFromHere();
        }
    }

    /// <summary>The content has moved under a finger that drags it, and must not jump back.</summary>
    private void DragOnFromHere()
    {
        if (IsDragging)
        {
            base.OnDragBegin(_dragging!);
        }
    }
}
