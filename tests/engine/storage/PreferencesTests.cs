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
        Preferences.SetString("nick", null);
        Preferences.SetInt("gone", 1);
        Preferences.DeleteKey("gone");

        App.SetFocus(false);
        App.SetFocus(true);
        Preferences.SetInt("", 6);
        Preferences.Reload();

        Assert.Equal((5, 1f, "أحمد \"A\"", 9), (Preferences.GetInt(""), Preferences.GetFloat("volume"), Preferences.GetString("name"), Preferences.GetInt("gone", 9)));
        Assert.Equal((0, false, true), (Preferences.GetInt("volume"), Preferences.HasKey("gone"), Preferences.HasKey("nick")));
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

    [Fact]
    public void A_full_disk_is_told_once_and_what_could_not_be_saved_is_saved_later()
    {
        FrameLoop.Reset();
        Preferences.SetInt("kept", 1);
        Preferences.Save();
        string file = Path.Combine(DataFolder.Path, "preferences.json");
        string old = File.ReadAllText(file);

        // A folder in its place keeps the new file from being written.
        DirectoryInfo blockade = Directory.CreateDirectory(file + ".new");
        List<string> errors = [];
        void Hear(LogLevel level, string text, string? stack) => errors.Add(text);
        Log.Written += Hear;
        try
        {
            for (int i = 2; i < 5; i++)
            {
                Preferences.SetInt("kept", i);
                Preferences.Save();
            }
        }
        finally
        {
            Log.Written -= Hear;
            blockade.Delete();
        }

        Assert.Single(errors);
        Assert.Equal(old, File.ReadAllText(file));
        Assert.Equal(4, Preferences.GetInt("kept"));
        Preferences.Save();
        Preferences.Reload();
        Assert.Equal(4, Preferences.GetInt("kept"));
    }

    [Fact]
    public void A_folder_that_cannot_be_written_lends_its_content_to_the_session()
    {
        DirectoryInfo folder = Directory.CreateTempSubdirectory("vantorra-locked");
        File.WriteAllText(Path.Combine(folder.FullName, "preferences.json"), "{ \"a\": 1 }");
        Directory.CreateDirectory(Path.Combine(folder.FullName, ".probe"));
        string copy = DataFolder.Open(folder.FullName);
        Assert.NotEqual(folder.FullName, copy);
        Assert.Equal("{ \"a\": 1 }", File.ReadAllText(Path.Combine(copy, "preferences.json")));
        Directory.Delete(copy, recursive: true);
        folder.Delete(recursive: true);

        string below = Path.Combine(DataFolder.Path, "a file");
        File.WriteAllText(below, "");
        copy = DataFolder.Open(Path.Combine(below, "folder"));
        Assert.Empty(Directory.GetFileSystemEntries(copy));
        Directory.Delete(copy);
    }
}
