namespace QaviFramework;

/// <summary>A piece of a template: plain text, or with a number from 1 on a key such as {text1}.</summary>
public readonly record struct StrChunk(string TextOrKey, byte KeyIndex);
