using System.Text.RegularExpressions;
using System.Xml.Linq;
using cfg;
using Tovan.AssetModule;
using Tovan.CoreDefines.Interfaces;
using Tovan.Engine;
using Tovan.Translate;

namespace Tovan.Vantorra.Config.Tests;

public sealed partial class TranslateTests : FreshWorld
{
    private readonly LanguageSource _texts = new();
    private readonly ITranslateManager _translate;

    public TranslateTests()
    {
        Kernel.Inst.RegisterModule(new TranslateManager());
        _translate = Kernel.Inst.GetModule<ITranslateManager>()!;
        Localisation.AddSource(_texts);
    }

    public override void Dispose()
    {
        Localisation.RemoveSource(_texts);
        Localisation.CurrentLanguage = "";
        base.Dispose();
    }

    [Fact]
    public void A_term_or_any_of_its_texts_gives_the_text_in_the_players_language()
    {
        _texts.Import("Key\tEnglish [en]\tArabic [ar]\nPlay_1\tPlay\tالعب\nEmpty\t\t\nCount\t{0} cars\t{0} سيارات 7");
        Localisation.CurrentLanguage = "Arabic";
        Assert.Equal("ar", _translate.CurrentLanguage);
        Assert.Equal("العب", _translate.GetTranslation("Play_1"));
        Assert.Equal("العب", _translate.GetTranslation("Play"));
        Assert.Equal("Play", _translate.GetTranslation("العب", "English"));
        Assert.Equal("Unknown", _translate.GetTranslation("Unknown"));
        Assert.Equal(("Empty", ""), (_translate.GetTranslation("Empty"), _translate.GetTranslation("")));

        string shaped = _translate.GetTranslation("Count", fixToRTL: true);
        Assert.False(Arabic.NeedsShaping(shaped));
        Assert.Contains("{0}", shaped);
        Assert.Contains('7', shaped);
    }

    [Theory]
    [InlineData("en", "Play")]
    [InlineData("ar", "العب")]
    [InlineData("fr", "Jouer")] // a further column is a further language
    public void Choosing_a_language_changes_the_texts(string code, string text)
    {
        _texts.Import("Key\tEnglish [en]\tArabic [ar]\tFrench [fr]\nPlay_1\tPlay\tالعب\tJouer");
        _translate.CurrentLanguageCode = code;
        Assert.Equal((text, code == "ar"), (_translate.GetTranslation("Play_1"), Localisation.IsRightToLeft));
    }

    [Fact]
    public void A_language_the_game_does_not_speak_counts_as_English()
    {
        using LogLines log = new();
        Localisation.CurrentLanguage = "Klingon";
        Assert.Equal("en", _translate.CurrentLanguage);
        Assert.Equal("Klingon No LocalizationToLanguage please check", Assert.Single(log.Errors));
    }

    [Fact]
    public void Every_text_is_there_in_both_languages_with_the_same_place_holders()
    {
        foreach (string location in new[] { "Assets/Vantorra/Configs/Localization/I2_Localization.txt", "Localization/Localization" })
        {
            string table = Assets.ReadText(location)!;
            _texts.Import(table);

            // Of two rows with one key the first would count for nothing.
            Assert.Empty(table.Split('\n').Select(static row => row.Split('\t')[0].Trim()).Where(static key => key.Length > 0).GroupBy(static key => key).Where(static rows => rows.Count() > 1).Select(static rows => rows.Key));
            Assert.Equal(["en", "ar"], _texts.Languages.Select(static language => language.Code));
            Assert.All(_texts.Terms, static term =>
            {
                Assert.All(term.Translations, text => Assert.True(text.Length > 0, term.Key));
                Assert.True(PlaceHolders(term.Translations[0]).SequenceEqual(PlaceHolders(term.Translations[1])), term.Key);
            });
        }
    }

    /// <summary>Who agrees to something can read all of it.</summary>
    [Theory]
    [InlineData("LoginPanel.PrivacyPage")]
    [InlineData("LoginPanel.TermsPage")]
    public void Each_language_has_the_whole_page(string key)
    {
        _texts.Import(Assets.ReadText("texts/game")!);
        string[] pages = [.. _texts.Find(key)!.Translations.Select(static address => File.ReadAllText(Path.Combine(Assets.InstalledFile(), "pages", Path.GetFileName(address))))];
        Assert.Equal([false, true], pages.Select(static page => Arabic.HasLetters(page)));
        Assert.Equal(Tag().Matches(pages[0]).Select(static tag => tag.Value), Tag().Matches(pages[1]).Select(static tag => tag.Value));
    }

    [Fact]
    public void The_tables_name_only_terms_that_have_a_text()
    {
        _texts.Import(Assets.ReadText("Assets/Vantorra/Configs/Localization/I2_Localization.txt")!);
        AssetsManager assets = new();
        assets.SetDefaultPackage("DefaultPackage");
        Tables tables = new(file => System.Text.Json.JsonElement.Parse(assets.LoadRawFileText($"Assets/Vantorra/Configs/Tables/Gen/{file}.json")!));
        IEnumerable<string> terms =
        [
            .. tables.CarConfigs.DataList.Select(static row => row.Howtogetkey),
            .. tables.CarCardDetailsConfigs.DataList.SelectMany(static row => new[] { row.Name, row.Desc }),
            .. tables.ItemConfigs.DataList.SelectMany(static row => new[] { row.Name, row.Desc }),
            .. tables.RankLevelConfigs.DataList.Select(static row => row.Name),
            .. tables.LoadingTipGroups.DataList.SelectMany(static row => row.TipTxtKeys),
            .. tables.NewbieGuideConfig.DataList.SelectMany(static row => new[] { row.TipText, row.VoiceClips }).Where(static term => term.Length > 0),
            .. tables.WeakGuideTable.DataList.SelectMany(static row => new[] { row.SoloTerm, row.TeamTerm }),
            .. tables.GameTipsConfigs.DataList.Select(static row => row.Content),
            .. tables.GoodGoodTable.DataList.Select(static row => row.LocalizationTerm),
        ];
        Assert.All(terms, term => Assert.NotNull(_texts.Find(term)));
    }

    [Fact]
    public void The_screens_name_only_keys_that_have_a_text()
    {
        LanguageSource start = new();
        start.Import(Assets.ReadText("texts/start")!);
        _texts.Import(Assets.ReadText("texts/game")!);
        foreach (string file in Directory.EnumerateFiles(Assets.InstalledFile(), "*.xml", SearchOption.AllDirectories))
        {
            IEnumerable<XAttribute> keys = XDocument.Load(file).Descendants()
                .Where(static element => char.IsLower(element.Name.LocalName[0]))
                .Attributes().Where(static a => a.Name.LocalName.Split('.')[^1] is "key" or "hint-key");
            Assert.All(keys, key => Assert.True(_texts.Find(key.Value) is not null || start.Find(key.Value) is not null, $"{file}: '{key.Value}'"));
        }
    }

    [Fact]
    public void What_the_servers_of_this_machine_refuse_has_a_text_in_each_language()
    {
        _texts.Import(Assets.ReadText("texts/game")!);
        string servers = Path.Combine(Path.GetDirectoryName(Assets.InstalledFile())!, "src", "localserver");
        string[] terms = [.. new[] { "http", "accounts" }
            .SelectMany(folder => Directory.EnumerateFiles(Path.Combine(servers, folder), "*.cs", SearchOption.AllDirectories))
            .SelectMany(static file => Refusals().Matches(File.ReadAllText(file)))
            .Select(static refusal => refusal.Groups[1].Value)];
        Assert.NotEmpty(terms);
        terms = [.. terms, .. Directory.EnumerateFiles(servers, "*.cs", SearchOption.AllDirectories).SelectMany(static file => Reasons().Matches(File.ReadAllText(file))).Select(static reason => reason.Groups[1].Value)];
        Assert.All(terms.Distinct(), term => Assert.True(_texts.Find(term) is { } found && found.Translations.All(static text => !string.IsNullOrEmpty(text)), term));
    }

    [Theory]
    [InlineData("", false)]
    [InlineData("abc 12", false)]
    [InlineData("a\u0600", true)]
    [InlineData("\u0700", false)]
    [InlineData("\uFE70", true)]
    public void Arabic_letters_are_known(string text, bool isArabic) => Assert.Equal(isArabic, _translate.IsArabicString(text));

    [Fact]
    public void Tags_still_open_and_close_in_order_when_the_line_is_turned_round()
    {
        Assert.Equal("</b>x<b>", ArabicSupport.SwapTagsByRegex("<b>x</b>"));
        Assert.Equal("<b>x", ArabicSupport.SwapTagsByRegex("<b>x"));
        string shaped = _translate.ArbicFixName("<b>العب</b>");
        Assert.StartsWith("<b>", shaped);
        Assert.EndsWith("</b>", shaped);
    }

    private static IEnumerable<string> PlaceHolders(string text) => PlaceHolder().Matches(text).Select(static match => match.Value).Order();

    [GeneratedRegex("</?[a-z0-9]+")]
    private static partial Regex Tag();

    [GeneratedRegex(@"\{\d")]
    private static partial Regex PlaceHolder();

    [GeneratedRegex("""new Refusal\([\w.]+, "([^"]+)""")]
    private static partial Regex Refusals();

    [GeneratedRegex("\"(Refusal\\.\\w+)\"")]
    private static partial Regex Reasons();
}
