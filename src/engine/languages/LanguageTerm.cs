namespace Tovan.Engine;

/// <summary>A key with its text in each language of its source, in their order; an empty one counts as missing.</summary>
public sealed class LanguageTerm(string key, string[] translations)
{
    public string Key { get; } = key;

    public IReadOnlyList<string> Translations => translations;
}
