/*
 * Answers requests for texts, translated assets and the current language by asking Localisation,
 * and turns right-to-left texts into display order on demand. GetTranslation is the main path: it
 * looks up the term, then tries FindKey, and shapes the result through a cache. Names go through
 * ArabicSupport instead, which keeps a cache of its own and writes eastern digits, while Shape
 * does not.
 */
using Tovan.Core;
using Tovan.CoreDefines.Consts;
using Tovan.CoreDefines.Interfaces;
using Tovan.Engine;

namespace Tovan.Translate;

/// <summary>Gives every other part of the game its texts in the player's language.</summary>
public sealed class TranslateManager : BaseModule, ITranslateManager
{
    /// <summary>
    /// Keyed by the names Localisation uses. A name without an entry makes CurrentLanguage log an
    /// error and answer with English.
    /// </summary>
    private readonly Dictionary<string, string> _LocalizationToLanguage = new() { ["English"] = LanguageName.enLanguageName, ["Arabic"] = LanguageName.arLanguageName };

    // SPEED: screens ask for the same few hundred texts again and again.
    private readonly Dictionary<string, string> _shaped = [];

    public string ArabicCode => "Arabic";

    public string CurrentLanguage
    {
        get
        {
            string name = Localisation.CurrentLanguage;
            if (_LocalizationToLanguage.TryGetValue(name, out string? code))
            {
                return code;
            }

            Log.Error(name + " No LocalizationToLanguage please check");
            return LanguageName.enLanguageName;
        }
    }

    public string CurrentLanguageCode
    {
        get => Localisation.CurrentLanguageCode;
        set => Localisation.CurrentLanguageCode = value;
    }

    public override string GetModuleName() => ModuleNameConst.TranslateModuleName;

    public override void OnRegister(ICore core) => core.RegisterInterface<ITranslateManager, TranslateManager>(this);

    /// <summary>
    /// Falls back in steps, each only on null: the term as a key, then the term as a translation
    /// whose key is looked up, then the term itself, unshaped. If key "start" holds "Go" in
    /// English, asking for "Go" finds "start" and returns its text in the wanted language.
    /// </summary>
    public string GetTranslation(string Term, string? overrideLangeuage = null, bool fixToRTL = false) =>
        (Localisation.Translate(Term, overrideLangeuage) ?? (FindKey(Term) is { } key ? Localisation.Translate(key, overrideLangeuage) : null)) is { } text
            ? fixToRTL && IsRightToLeft(overrideLangeuage) ? Shape(text) : text
            : Term;

    /// <summary>
    /// The translation is read as an asset's location. The result is null when the term has none or
    /// the asset is not a T.
    /// </summary>
    public T? GetTranslatedObjectByTermName<T>(string Term) where T : class =>
        Localisation.Translate(Term) is { } location ? Assets.Load(typeof(T), location) as T : null;

    public void LocalizeAll(bool Force) => Localisation.LocaliseAll(Force);

    public string ArbicFixName(string name) => ArabicSupport.Fix(name);

    public bool IsArabicString(string name) => ArabicSupport.IsArabicString(name);

    /// <summary>The key of a text that is a translation itself, in whichever language.</summary>
    private static string? FindKey(string text)
    {
        // An empty text would match every missing translation.
        if (string.IsNullOrEmpty(text))
        {
            return null;
        }

        foreach (LanguageSource source in Localisation.Sources)
        {
            foreach (LanguageTerm term in source.Terms)
            {
                if (term.Translations.Contains(text))
                {
                    // The first match wins, so when two keys share a text, the order of sources
                    // and terms decides.
                    return term.Key;
                }
            }
        }

        return null;
    }

    /// <summary>
    /// No language means the current one; a name that is not in the list counts as left to right.
    /// </summary>
    private static bool IsRightToLeft(string? language) =>
        string.IsNullOrEmpty(language) ? Localisation.IsRightToLeft : Array.Find(Localisation.Languages, l => l.Name == language) is { IsRightToLeft: true };

    private string Shape(string text)
    {
        // The text alone is enough as a key, because the digit option is fixed here.
        if (!_shaped.TryGetValue(text, out string? shaped))
        {
            _shaped[text] = shaped = Arabic.ToDisplayOrder(text, easternDigits: false);
        }

        return shaped;
    }
}
