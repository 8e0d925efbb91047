using System.Numerics;

namespace Tovan.Engine.Interface;

/// <summary>What a pointer tells the elements it meets. One object serves a whole press: copy what you keep.</summary>
public sealed class PointerEvent
{
    /// <summary>0 is the mouse.</summary>
    public int PointerId { get; init; }

    /// <summary>Pixels, origin lower left, as all positions here.</summary>
    public Vector2 Position { get; set; }

    public Vector2 Delta { get; set; }

    public Vector2 PressPosition { get; set; }

    /// <summary>Seconds of unscaled time at the last click, for double clicks.</summary>
    public double ClickTime { get; set; }

    /// <summary>The press has become a drag; still set in the click that ends one.</summary>
    public bool IsDragging { get; set; }

    /// <summary>Notches of the mouse wheel.</summary>
    public float Wheel { get; set; }

    /// <summary>The front element under the pointer now.</summary>
    public SceneObject? Over { get; set; }

    /// <summary>Who took the press.</summary>
    public SceneObject? Pressed { get; set; }

    /// <summary>Who gets the drag.</summary>
    public SceneObject? Dragged { get; set; }
}
