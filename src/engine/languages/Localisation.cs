namespace Tovan.Engine;

/// <summary>The texts of the game in the player's language: sources hold terms, the first source that has one gives it.</summary>
public static class Localisation
{
    private static readonly List<LanguageSource> s_sources = [];
    private static string s_current = "";
    private static string s_shown = "";

    /// <summary>Whoever shows texts writes them anew.</summary>
    public static event Action? TextsStale;

    /// <summary>Lines run the other way from now on: what is drawn lies elsewhere.</summary>
    public static event Action? DirectionChanged;

    /// <summary>After all texts have changed.</summary>
    public static event Action? LanguageChanged;

    public static IReadOnlyList<LanguageSource> Sources => s_sources;

    /// <summary>The languages of all sources, each once.</summary>
    public static Language[] Languages => [.. s_sources.SelectMany(static s => s.Languages).DistinctBy(static l => l.Name)];

    /// <summary>The name, such as "Arabic"; empty until one is chosen. Setting it changes every text that is shown.</summary>
    public static string CurrentLanguage
    {
        get => s_current;
        set
        {
            s_current = value;
            FollowDirection();
            LocaliseAll(force: false);
        }
    }

    /// <summary>Such as "ar". Setting a code that no source has changes nothing.</summary>
    public static string CurrentLanguageCode
    {
        get => Find(s_current)?.Code ?? "";
        set
        {
            if (Array.Find(Languages, l => l.Code == value) is { } language)
            {
                CurrentLanguage = language.Name;
            }
        }
    }

    /// <summary>SPEED: kept, for every screen is painted by it.</summary>
    public static bool IsRightToLeft { get; private set; }

    public static void AddSource(LanguageSource source)
    {
        if (!s_sources.Contains(source))
        {
            s_sources.Add(source);
            FollowDirection();
            LocaliseAll(force: true);
        }
    }

    public static void RemoveSource(LanguageSource source)
    {
        s_sources.Remove(source);
        FollowDirection();
    }

    /// <summary>The text of a term in the current language or another one, with the player's own keys in it; null when it is missing or empty.</summary>
    public static string? Translate(string term, string? languageName = null)
    {
        foreach (LanguageSource source in s_sources)
        {
            if (source.Translate(term, string.IsNullOrEmpty(languageName) ? s_current : languageName) is { } text)
            {
                return KeyBindings.Fill(text);
            }
        }

        return null;
    }

    /// <summary>Writes every shown text anew; without <paramref name="force"/> only when the language has changed since.</summary>
    public static void LocaliseAll(bool force)
    {
        if (force || s_shown != s_current)
        {
            s_shown = s_current;
            Guard.Tell(TextsStale, static listener => listener());
            Guard.Tell(LanguageChanged, static listener => listener());
        }
    }

    private static void FollowDirection()
    {
        bool isRightToLeft = Find(s_current) is { IsRightToLeft: true };
        if (IsRightToLeft != isRightToLeft)
        {
            IsRightToLeft = isRightToLeft;
            Guard.Tell(DirectionChanged, static listener => listener());
        }
    }

    private static Language? Find(string name) => Array.Find(Languages, l => l.Name == name);
}
