using Tovan.Engine.Interface;

namespace Tovan.Engine.Tests.Languages;

public class LocalisationTests
{
    [Fact]
    public void Shown_texts_follow_the_language()
    {
        FrameLoop.Reset();
        LanguageSource game = new();
        game.Import("Keys\tType\tDesc\tEnglish\tArabic [ar-SA]\r\nPlay\tText\tbig button\tPlay\tالعب\r\nTwo\t\t\t\"a \"\"b\"\"\n\tc\"\tx\\ny\r\nOnly\t\t\tHere\r\n\t\t\tno key\r\n");
        LanguageSource later = new();
        later.Import("Keys\tEnglish\tFrench\nPlay\tLater\tJouer\nMore\tMore\tPlus");
        Localisation.AddSource(game);
        Localisation.AddSource(later);
        Localisation.CurrentLanguage = "English";
        Text text = new SceneObject("text", typeof(RectTransform)).AddComponent<Text>();
        text.Key = "Play";
        Assert.Equal("Play", text.Value);

        Localisation.CurrentLanguageCode = "ar-SA";

        Assert.Equal(("العب", "Arabic", true), (text.Value, Localisation.CurrentLanguage, Localisation.IsRightToLeft));
        Assert.Equal(("x\ny", "a \"b\"\n\tc"), (Localisation.Translate("Two"), Localisation.Translate("Two", "English")));
        Assert.Null(Localisation.Translate("Only"));
        Assert.Equal(("Jouer", "Plus"), (Localisation.Translate("Play", "French"), Localisation.Translate("More", "French")));
        Assert.Equal(["English", "Arabic", "French"], Localisation.Languages.Select(static l => l.Name));
        Assert.Equal(["Play", "Two", "Only"], game.Terms.Select(static t => t.Key));

        Localisation.RemoveSource(game);
        Localisation.RemoveSource(later);
        Localisation.CurrentLanguage = "";
    }
}
