namespace Tovan.Engine.Interface;

/// <summary>A letter at its place: canvas units from the text's upper left, y down to the baseline.</summary>
internal readonly record struct PlacedGlyph(byte Face, ushort Glyph, float X, float Baseline, float Size, uint Colour);
