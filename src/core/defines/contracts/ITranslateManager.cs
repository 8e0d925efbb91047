namespace Tovan.CoreDefines.Interfaces;

/// <summary>Gives texts in the player's language.</summary>
public interface ITranslateManager
{
    /// <summary>The translation of a term, or of a text that is itself a translation; else the text unchanged.</summary>
    /// <param name="fixToRTL">In display order. Texts on screens order themselves, and what is turned already takes no names or numbers any more.</param>
    string GetTranslation(string Term, string? overrideLangeuage = null, bool fixToRTL = false);

    T? GetTranslatedObjectByTermName<T>(string Term) where T : class;

    void LocalizeAll(bool Force);

    /// <summary>"en" or "ar".</summary>
    string CurrentLanguage { get; }

    string CurrentLanguageCode { get; set; }

    /// <summary>Puts a text into display order, for whatever draws from left to right only.</summary>
    string ArbicFixName(string name);

    bool IsArabicString(string name);

    /// <summary>The NAME of the language, "Arabic", not its code.</summary>
    string ArabicCode { get; }
}
