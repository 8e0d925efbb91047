using System.Text;
using cfg;
using Tovan.Engine;

namespace Tovan.LocalServer;

/// <summary>What must hold of the content as a whole, however well each file can be read: otherwise an update leaves somebody without a hall, a race or his coins.</summary>
internal static class ContentCheck
{
    private const string Texts = "texts/game.txt";

    /// <summary>What the game reads as text. Pictures and whatever else may lie in an update are no concern of the check.</summary>
    private static readonly HashSet<string> s_texts = new(StringComparer.OrdinalIgnoreCase)
    {
        ".car", ".frag", ".glsl", ".html", ".json", ".land", ".material", ".mesh", ".properties", ".svg", ".tree", ".txt", ".vert", ".xml",
    };

    private static readonly UTF8Encoding s_strict = new(false, throwOnInvalidBytes: true);

    /// <exception cref="DataFormatError">Says what does not hold, for whoever has written it.</exception>
    public static void Run(GameCatalogue fresh, GameCatalogue installed)
    {
        foreach ((string path, string file) in fresh.Files.In())
        {
            Require(!fresh.Files.IsUpdated(path) || !s_texts.Contains(Path.GetExtension(path)) || IsText(File.ReadAllBytes(file)), $"{path} is no text in UTF-8");
        }

        CheckCars(fresh, installed, fresh.ReadTables());
        CheckMatches(fresh, installed);
        if (fresh.Files.IsUpdated(Texts))
        {
            CheckTexts(ReadTexts(fresh.Files), ReadTexts(installed.Files));
        }
    }

    private static void CheckCars(GameCatalogue fresh, GameCatalogue installed, Tables tables)
    {
        Require(fresh.StarterCars.Any(), "car_configs.json: no car is free, and everybody begins with one");
        foreach (CarConfig car in tables.CarConfigs.DataList)
        {
            string name = $"car_configs.json, id {car.Id}";
            Require(car.Price >= 0, $"{name}: a price of {car.Price} would pay the buyer");
            Require(tables.N2OTable.GetOrDefault(car.CarN2oConfigIdDefault) is not null && tables.N2OTable.GetOrDefault(car.CarN2oConfigIdFreeroam) is not null, $"{name}: its nitro is not in n2otable.json");
            string settings = $"cars/settings/V1/{NameIn(car.CarParameterPath)}.json";
            Require(fresh.Files.Find(settings) is not null, $"{name}: there is no {settings}");
            string view = NameIn(car.CarViewPath);
            view = $"cars/View/{view.Replace("_View", "")}/{view}.xml";
            Require(fresh.Files.Find(view) is not null, $"{name}: there is no {view}");
        }

        foreach (int car in installed.Cars)
        {
            Require(fresh.LevelOf(car) > 0, $"car_configs.json: the car {car} is missing, and somebody may own it; isShowInGarage 0 hides one");
        }

        for (int level = 1; level <= fresh.Rules.HighestCarLevel; level++)
        {
            Require(fresh.CarsOfLevel(level).Any(), $"car_configs.json: there is no car of the level {level}");
            Require(fresh.ShopLevels.Any(row => row.CarLevel == level && row.Cost >= 0), $"carshopconfigs.json: the level {level} has no cost of 0 or more");
        }

        Require(fresh.News is { Offer.Price: >= 0, Questions.Coins: >= 0 }, "news.json: a price or a present is below 0");
    }

    private static void CheckMatches(GameCatalogue fresh, GameCatalogue installed)
    {
        MatchRules rules = fresh.Rules;
        foreach (int mode in installed.Rules.Modes.SelectMany(static plan => plan.Modes))
        {
            Require(fresh.HasGame(mode), $"rules.json: the mode {mode} is missing");
        }

        foreach (ModeRules plan in rules.Modes)
        {
            string name = $"rules.json, modes {string.Join(", ", plan.Modes)}";
            Require(plan is { LoadingMs: > 0, WaitingMs: > 0, RunningMs: > 0, FinalMs: > 0, ResultMs: > 0 }, $"{name}: each part of a match must last longer than 0 ms");
            Require(plan is { Teams: > 0, TeamSize: > 0 }, $"{name}: nobody would drive");
            Require(rules.Storms.GetValueOrDefault(plan.Storm) is { Stages.Length: > 0 }, $"{name}: there is no storm '{plan.Storm}', or it has no stages");
            Require(rules.Storms[plan.Storm].Stages.Sum(static stage => stage.StandsMs + stage.ClosesForMs) <= plan.RunningMs, $"{name}: the last race would begin before the storm '{plan.Storm}' has closed");
        }

        Require(fresh.LevelOf(rules.FirstCar) > 0, $"rules.json: there is no FirstCar {rules.FirstCar}");
        Require(rules.Rewards is { Score.Length: > 0, CoinsForPlace.Length: > 0 }, "rules.json: nothing is said of what places bring");
        Require(rules.Gold is { Start: >= 0, Revival: >= 0 }, "rules.json: an amount of gold is below 0");
    }

    /// <summary>A missing one would be shown by its bare name.</summary>
    private static void CheckTexts(LanguageSource fresh, LanguageSource installed)
    {
        foreach (Language language in installed.Languages)
        {
            Require(fresh.Languages.Any(other => other.Name == language.Name), $"game.txt: the language {language.Name} is missing");
            foreach (LanguageTerm term in installed.Terms)
            {
                Require(installed.Translate(term.Key, language.Name) is null || fresh.Translate(term.Key, language.Name) is not null, $"game.txt: {term.Key} has no text in {language.Name}");
            }
        }
    }

    private static LanguageSource ReadTexts(ContentFiles files)
    {
        LanguageSource texts = new();
        texts.Import(files.Find(Texts) is { } file ? File.ReadAllText(file) : "");
        return texts;
    }

    private static string NameIn(string path) => path[(path.LastIndexOf('/') + 1)..];

    private static bool IsText(byte[] bytes)
    {
        try
        {
            return !s_strict.GetString(bytes).Contains('\0');
        }
        catch (DecoderFallbackException)
        {
            return false;
        }
    }

    private static void Require(bool holds, string problem)
    {
        if (!holds)
        {
            throw new DataFormatError(problem);
        }
    }
}
