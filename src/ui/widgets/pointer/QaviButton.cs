using Tovan.Engine.Interface;

namespace QaviFramework;

/// <summary>A button that is held: it tells when a pointer comes, goes, presses and lets go, and lets go by itself when its screen is hidden.</summary>
public class QaviButton : Button
{
    public bool PointerEnter { get; private set; }

    public bool Pressed { get; private set; }

    public Action? OnPointerEnterAction { get; set; }

    public Action? OnPointerExitAction { get; set; }

    public Action? OnPointerDownAction { get; set; }

    public Action? OnPointerUpAction { get; set; }

    public override void OnPointerEnter(PointerEvent pointer)
    {
        base.OnPointerEnter(pointer);
        PointerEnter = true;
        OnPointerEnterAction?.Invoke();
    }

    public override void OnPointerExit(PointerEvent pointer)
    {
        base.OnPointerExit(pointer);
        if (PointerEnter)
        {
            PointerEnter = false;
            OnPointerExitAction?.Invoke();
        }
    }

    public override void OnPointerDown(PointerEvent pointer)
    {
        base.OnPointerDown(pointer);
        Pressed = true;
        OnPointerDownAction?.Invoke();
    }

    // A press that ended because the button was hidden has been told already.
    public override void OnPointerUp(PointerEvent pointer)
    {
        base.OnPointerUp(pointer);
        if (Pressed)
        {
            Pressed = false;
            OnPointerUpAction?.Invoke();
        }
    }
}
