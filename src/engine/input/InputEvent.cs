using System.Numerics;

namespace Tovan.Engine;

/// <summary>One thing that the player did with keyboard or mouse: a key or button that went down or up, a character, or a turn of the wheel.</summary>
public readonly record struct InputEvent
{
    /// <summary>On the keyboard its place; none for characters and the wheel.</summary>
    public Key Key { get; init; }

    public bool IsDown { get; init; }

    /// <summary>Pressed together with Alt or the system's key. Of Ctrl the keys themselves tell.</summary>
    public bool IsForDesktop { get; init; }

    /// <summary>Where the mouse was; pixels, origin lower left.</summary>
    public Vector2 Position { get; init; }

    /// <summary>UTF-16; zero for all else.</summary>
    public char Character { get; init; }

    /// <summary>Of the mouse wheel, positive away from the player.</summary>
    public float Notches { get; init; }

    public bool IsOfButton => Key is >= Key.MouseLeft and < Key.PadUp;
}
