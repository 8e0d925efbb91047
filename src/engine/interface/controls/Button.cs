namespace Tovan.Engine.Interface;

/// <summary>Something to press.</summary>
public class Button : Selectable, IPointerClick
{
    public Listeners Clicked { get; } = new();

    public Listeners Down { get; } = new();

    /// <summary>Once after every press that began here, also when the pointer has left or the button is switched off meanwhile.</summary>
    public Listeners Up { get; } = new();

    /// <summary>A pressed pointer came in, also from another button. A free mouse does not count.</summary>
    public Listeners Entered { get; } = new();

    public Listeners Exited { get; } = new();

    /// <summary>Clicks by code, as a player would.</summary>
    public void Click()
    {
        if (CanInteract)
        {
            Clicked.Invoke();
        }
    }

    public virtual void OnPointerClick(PointerEvent pointer) => Click();

    public override void OnPointerDown(PointerEvent pointer)
    {
        base.OnPointerDown(pointer);
        Down.Invoke();
    }

    public override void OnPointerUp(PointerEvent pointer)
    {
        base.OnPointerUp(pointer);
        if (!HasLetGo)
        {
            Up.Invoke();
        }
    }

    public override void OnPointerEnter(PointerEvent pointer)
    {
        base.OnPointerEnter(pointer);
        Entered.Invoke();
    }

    public override void OnPointerExit(PointerEvent pointer)
    {
        base.OnPointerExit(pointer);
        Exited.Invoke();
    }
}
