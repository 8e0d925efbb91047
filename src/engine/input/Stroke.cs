namespace Tovan.Engine;

/// <summary>A key or a character for a text field. A letter comes as both, the key first.</summary>
/// <param name="Character">UTF-16; zero for a key.</param>
public readonly record struct Stroke(Key Key, char Character = '\0', bool WithControl = false, bool WithShift = false);
