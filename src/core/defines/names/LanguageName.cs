/*
 * Lists language codes as constants to be compared as whole strings.
 */
namespace Tovan.CoreDefines.Consts;

/// <summary>The language codes the core knows.</summary>
public static class LanguageName
{
    /// <summary>
    /// Chinese is split by script here and by region in the next code; cutting either at the hyphen
    /// leaves "zh" for both.
    /// </summary>
    public const string zhHansLanguageName = "zh-Hans";
    public const string zhTWLanuageName = "zh-TW";
    public const string enLanguageName = "en";
    public const string jaLanguageName = "ja";
    public const string arLanguageName = "ar";
    public const string koLanguageName = "ko";
    public const string thLanguageName = "th";
    public const string msLanguageName = "ms";
    public const string idLanguageName = "id";
    public const string viLanguageName = "vi";
    public const string trLanguageName = "tr";
}
