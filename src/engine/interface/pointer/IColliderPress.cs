namespace Tovan.Engine.Interface;

/// <summary>Hears presses on a collider of its object or of one below it. What the interface covers is not pressed.</summary>
public interface IColliderPress
{
    void OnPressBegan(PointerEvent pointer);

    /// <summary>In each later frame of the press, wherever the pointer is by then.</summary>
    void OnPressHeld(PointerEvent pointer);

    void OnPressEnded(PointerEvent pointer);
}
