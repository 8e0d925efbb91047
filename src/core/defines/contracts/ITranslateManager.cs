namespace Tovan.CoreDefines.Interfaces;

/// <summary>Gives texts in the player's language.</summary>
public interface ITranslateManager
{
    /// <summary>The translation of a term, or of a text that is itself a translation; else the text unchanged.</summary>
    string GetTranslation(string Term, string? overrideLangeuage = null, bool fixToRTL = true);

    T? GetTranslatedObjectByTermName<T>(string Term) where T : class;

    void LocalizeAll(bool Force);

    /// <summary>"en" or "ar".</summary>
    string CurrentLanguage { get; }

    string CurrentLanguageCode { get; set; }

    /// <summary>Shapes a text for right-to-left display.</summary>
    string ArbicFixName(string name);

    bool IsArabicString(string name);

    /// <summary>The NAME of the language, "Arabic", not its code.</summary>
    string ArabicCode { get; }
}
