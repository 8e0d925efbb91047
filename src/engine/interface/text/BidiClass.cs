namespace Tovan.Engine.Interface;

/// <summary>What a character does to the direction of a line.</summary>
internal enum BidiClass : byte
{
    Left,
    Right,
    ArabicLetter,
    Number,
    ArabicNumber,
    NumberSign,
    NumberUnit,
    NumberSeparator,
    Mark,
    Space,
    Neutral,
}
