/*
 * Gathers the codes from LanguageName in one array, so that a language can also be told by its
 * index.
 */
namespace Tovan.CoreDefines.Consts;

/// <summary>The language codes in their fixed order.</summary>
public static class LanguageNames
{
    /// <summary>
    /// Inserting a code shifts the index of those behind it; readonly guards the reference, not the
    /// elements.
    /// </summary>
    public static readonly string[] Names =
    [
        LanguageName.zhHansLanguageName,
        LanguageName.zhTWLanuageName,
        LanguageName.enLanguageName,
        LanguageName.jaLanguageName,
        LanguageName.arLanguageName,
        LanguageName.koLanguageName,
        LanguageName.thLanguageName,
        LanguageName.msLanguageName,
        LanguageName.idLanguageName,
        LanguageName.viLanguageName,
        LanguageName.trLanguageName,
    ];
}
