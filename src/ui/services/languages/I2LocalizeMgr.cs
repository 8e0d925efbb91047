using System.Globalization;
using QaviFramework;
using Tovan.Engine;

namespace I2.Loc;

/// <summary>Chooses the language of the game, loads its texts and keeps the player's choice.</summary>
public sealed class I2LocalizeMgr : MonoSingleton<I2LocalizeMgr>
{
    private const string Table = "Assets/Vantorra/Configs/Localization/I2_Localization";
    private const string Arabic = "Arabic";
    private const string English = "English";

    private readonly List<string> m_AllLanguage = [];
    private readonly LanguageSource m_LanguageSource = new();

    private static string ChoiceFile => Path.Combine(DataFolder.Path, "lang.txt");

    /// <summary>The language of the device, as far as the game has it.</summary>
    public static string GetSystemLanguage() => App.LanguageCode == "ar" ? Arabic : English;

    /// <summary>What the player has chosen; empty when nothing was.</summary>
    public static string GetDefaultLanguage() =>
        !File.Exists(ChoiceFile) ? "" : File.ReadAllText(ChoiceFile).TrimEnd() == Arabic ? Arabic : English;

    public static void SaveDefaultLanguage(string lang)
    {
        // Each start says it once more.
        if (lang != GetDefaultLanguage())
        {
            SafeFile.TryWrite(ChoiceFile, lang, isOnDisk: true);
        }
    }

    public static void DeleteDefaultLanguage() => File.Delete(ChoiceFile);

    public override bool GetHideAndDontSave() => false;

    /// <summary>Whether the loaded texts have this language.</summary>
    public bool CheckLanguage(string language) => m_AllLanguage.Contains(language);

    /// <summary>Loads the texts unless they are there, and switches if asked to.</summary>
    public async GameTask LoadLanguage(string language, bool setCurrent)
    {
        if (!CheckLanguage(language))
        {
            // A frame later, like any load.
            await GameTask.NextFrame();
            if (Assets.ReadText(Table) is not { } text)
            {
                Log.Error("没有加载到目标语言资源 " + language);
                return;
            }

            Log.Info("加载语言成功 " + language);
            UseLocalizationCSV(text, !setCurrent);
        }

        if (setCurrent)
        {
            SetLanguage(language, load: false);
        }
    }

    /// <param name="language">A name such as "English".</param>
    /// <param name="load">Load the texts when they lack this language; the switch then comes later.</param>
    public bool SetLanguage(string language, bool load)
    {
        if (CheckLanguage(language))
        {
            Log.Info("设置当前语言 = " + language);
            Localisation.CurrentLanguage = language;
            SaveDefaultLanguage(language);
            return true;
        }

        if (load)
        {
            LoadLanguage(language, setCurrent: true).Forget();
            return true;
        }

        Log.Error("当前没有这个语言无法切换到此语言 " + language);
        return false;
    }

    /// <summary>By its place among the loaded languages.</summary>
    public bool SetLanguage(int id)
    {
        if ((uint)id < (uint)m_AllLanguage.Count)
        {
            return SetLanguage(m_AllLanguage[id], load: false);
        }

        Log.Error(string.Format(CultureInfo.InvariantCulture, "错误的语言ID 无法设定 请检查 {0}  Language.Count = {1}", id, m_AllLanguage.Count));
        return false;
    }

    public string GetLanguageAssetName(string language) => "I2_" + language;

    /// <summary>Replaces all texts by a table with tabs between its cells.</summary>
    public void UseLocalizationCSV(string text, bool isLocalizeAll)
    {
        m_LanguageSource.Import(text);
        if (isLocalizeAll)
        {
            Localisation.LocaliseAll(force: false);
        }

        UpdateAllLanguages();
    }

    public void UpdateAllLanguages()
    {
        m_AllLanguage.Clear();
        m_AllLanguage.AddRange(Localisation.Languages.Select(static l => l.Name.ReplaceLineEndings("").TrimEnd()));
    }

    /// <summary>The asset that a text names, such as a picture with writing on it.</summary>
    public EngineObject? LoadFromBundle(string path, Type assetType)
    {
        EngineObject? asset = Assets.Load(assetType, path);
        if (!asset)
        {
            Log.Error("没有加载到目标 " + path + "  类型 " + assetType.Name);
        }

        return asset;
    }

    protected override async GameTask<bool> MgrAsyncInit()
    {
        string lang = GetDefaultLanguage();
        Log.Info("获取缓存语言 " + lang);
        if (lang.Length == 0)
        {
            lang = GetSystemLanguage();
            Log.Info("本机系统语言 " + lang);
        }

        Localisation.AddSource(m_LanguageSource);
        await LoadLanguage(lang, setCurrent: true);
        return true;
    }

    protected override void OnDestroyed()
    {
        Localisation.RemoveSource(m_LanguageSource);
        base.OnDestroyed();
    }
}
