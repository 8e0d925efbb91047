namespace Tovan.Engine.Tests.Storage;

public class PreferencesTests
{
    [Fact]
    public void Values_outlive_the_game()
    {
        FrameLoop.Reset();
        Preferences.DeleteAll();
        Preferences.SetInt("", 5);
        Preferences.SetFloat("volume", 1);
        Preferences.SetString("name", "أحمد \"A\"");
        Preferences.SetInt("gone", 1);
        Preferences.DeleteKey("gone");

        App.SetFocus(false);
        App.SetFocus(true);
        Preferences.SetInt("", 6);
        Preferences.Reload();

        Assert.Equal((5, 1f, "أحمد \"A\"", 9), (Preferences.GetInt(""), Preferences.GetFloat("volume"), Preferences.GetString("name"), Preferences.GetInt("gone", 9)));
        Assert.Equal((0, false), (Preferences.GetInt("volume"), Preferences.HasKey("gone")));
    }

    [Fact]
    public void A_damaged_file_starts_afresh_and_is_kept()
    {
        string file = Path.Combine(DataFolder.Path, "preferences.json");
        File.WriteAllText(file, "{ \"a\": 1, ");
        Preferences.Reload();
        Assert.False(Preferences.HasKey("a"));
        Assert.True(File.Exists(file + ".broken"));
        Preferences.SetInt("a", 2);
        Preferences.Save();
        Preferences.Reload();
        Assert.Equal(2, Preferences.GetInt("a"));
    }
}
