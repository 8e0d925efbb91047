namespace Tovan.Engine;

/// <summary>What a character does to the direction of a line.</summary>
public enum BidiClass : byte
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

    /// <summary>A bracket, which runs as its partner does.</summary>
    Opening,
    Closing,

    /// <summary>Begins words that find their direction by themselves, whatever stands around them.</summary>
    Isolate,
    IsolateEnd,
}
