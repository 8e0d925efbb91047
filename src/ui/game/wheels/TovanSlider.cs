using Tovan.Engine.Interface;

namespace Tovan.Vantorra.TovanUIExtend.WheelConfig;

/// <summary>A slider that tells when the player takes and leaves it.</summary>
public class TovanSlider : Slider, IDragBegin, IDragEnd
{
    public Action? onBeginDragAction { get; set; }

    public Action? onEndDragAction { get; set; }

    /// <summary>Once for each press that began on the slider.</summary>
    public Action? onEndChangeAction { get; set; }

    public bool isPointerDown { get; private set; }

    public void OnDragBegin(PointerEvent pointer) => onBeginDragAction?.Invoke();

    public void OnDragEnd(PointerEvent pointer) => onEndDragAction?.Invoke();

    public override void OnPointerDown(PointerEvent pointer)
    {
        base.OnPointerDown(pointer);
        isPointerDown = true;
    }

    public override void OnPointerUp(PointerEvent pointer)
    {
        base.OnPointerUp(pointer);
        if (isPointerDown)
        {
            isPointerDown = false;
            onEndChangeAction?.Invoke();
        }
    }
}
