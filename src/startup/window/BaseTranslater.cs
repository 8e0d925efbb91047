/*
 * Looks up texts through Localisation, fed by a table read from the assets. The first use of Inst
 * makes the component on an object kept across scenes; Make chooses the language and registers the
 * table before it returns, so GetTRANS needs no setup call.
 */
using I2.Loc;
using Tovan.Engine;

namespace Tovan.Vantorra.Patch;

/// <summary>The texts of the start in the player's language, long before the game's own texts are there.</summary>
public sealed class BaseTranslater : Component
{
    private const string Table = "Localization/Localization";

    private static BaseTranslater? g_Inst;

    private readonly LanguageSource languageSourceData = new();
    private string curLanguage = "";

    public static BaseTranslater Inst => g_Inst ? g_Inst : g_Inst = Make();

    /// <summary>The key itself when it has no translation.</summary>
    public static string GetTRANS(string key) => Inst.TryGetTranslation(key, out string translation) ? translation : key;

    public static string GetCurLanguage() => Inst.curLanguage;

    public bool TryGetTranslation(string key, out string translation)
    {
        // A miss gives false and an empty text, never null; GetTRANS then falls back to the key. A
        // translation that is itself empty counts as found.
        string? found = Localisation.Translate(key, curLanguage);
        translation = found ?? "";
        return found is not null;
    }

    /// <summary>
    /// A language that is not in the list counts as left to right.
    /// </summary>
    public bool IsRTL() => Array.Find(Localisation.Languages, l => l.Name == curLanguage) is { IsRightToLeft: true };

    protected override void OnDestroyed() => Localisation.RemoveSource(languageSourceData);

    private static BaseTranslater Make()
    {
        SceneObject place = new("[Inst]" + nameof(BaseTranslater));
        KeepAcrossScenes(place);
        BaseTranslater translater = place.AddComponent<BaseTranslater>();
        translater.curLanguage = I2LocalizeMgr.GetDefaultLanguage() is { Length: > 0 } chosen ? chosen : I2LocalizeMgr.GetSystemLanguage();
        translater.languageSourceData.Import(Assets.ReadText(Table) ?? "");
        Localisation.AddSource(translater.languageSourceData);
        // Fills in the shared language only where none is set; lookups made here use curLanguage
        // either way.
        if (Localisation.CurrentLanguage.Length == 0)
        {
            Localisation.CurrentLanguage = translater.curLanguage;
        }

        return translater;
    }
}
