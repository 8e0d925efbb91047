namespace Tovan.Engine.Interface;

/// <summary>What a text shows or answers to beside its letters; canvas units from the text's upper left, y down.</summary>
internal readonly record struct TextMark(TextMarkKind Kind, float X, float Y, float Width, float Height, uint Colour, short Name);

internal enum TextMarkKind : byte
{
    Underline,
    Link,
    Sprite,
}
