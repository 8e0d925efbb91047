namespace Tovan.Engine.Interface;

// What a component implements to hear of pointers. An event goes to the nearest ancestor of the element under the pointer that handles its kind.

/// <summary>Hears presses.</summary>
public interface IPointerDown
{
    void OnPointerDown(PointerEvent pointer);
}

/// <summary>Hears the end of a press that began here, wherever the pointer is by then.</summary>
public interface IPointerUp
{
    void OnPointerUp(PointerEvent pointer);
}

/// <summary>Hears a pressed pointer come in, also from another element.</summary>
public interface IPointerEnter
{
    void OnPointerEnter(PointerEvent pointer);
}

/// <summary>Hears a pressed pointer leave, or end its press here.</summary>
public interface IPointerExit
{
    void OnPointerExit(PointerEvent pointer);
}

/// <summary>Hears a press and release on the same element.</summary>
public interface IPointerClick
{
    void OnPointerClick(PointerEvent pointer);
}

/// <summary>Hears of a press that may become a drag.</summary>
public interface IDragReady
{
    void OnDragReady(PointerEvent pointer);
}

/// <summary>Hears a drag begin.</summary>
public interface IDragBegin
{
    void OnDragBegin(PointerEvent pointer);
}

/// <summary>Hears every move of a drag; only who implements this is dragged at all.</summary>
public interface IDrag
{
    void OnDrag(PointerEvent pointer);
}

/// <summary>Hears a drag end.</summary>
public interface IDragEnd
{
    void OnDragEnd(PointerEvent pointer);
}

/// <summary>Hears the mouse wheel.</summary>
public interface IMouseWheel
{
    void OnWheel(PointerEvent pointer);
}
