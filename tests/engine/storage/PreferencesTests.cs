/*
 * Checks that Preferences keeps its values in preferences.json and copes with damaged files and
 * failing disks. The store and its file are static and shared by the tests, so a test first puts
 * them into a known state. Save writes the values, and Reload drops what is only in memory and
 * reads the file again. The last test leaves the store aside and checks how DataFolder.Open gets
 * round a folder it cannot write to.
 */
namespace Tovan.Engine.Tests.Storage;

public class PreferencesTests
{
    private static readonly string s_file = Path.Combine(DataFolder.Path, "preferences.json");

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

        // Written at once, beside the frames.
        App.SetFocus(false);
        App.SetFocus(true);
        FrameLoop.RunFrame(0.02);
        // The write happens on another thread, so the test has to wait. A file may be left from
        // before, which is why its content is checked too.
        Assert.True(SpinWait.SpinUntil(static () => File.Exists(s_file) && File.ReadAllText(s_file).Contains("nick", StringComparison.Ordinal), TimeSpan.FromSeconds(30)));
        // Never saved, so Reload must bring back the 5.
        Preferences.SetInt("", 6);
        Preferences.Reload();

        Assert.Equal((5, 1f, "أحمد \"A\"", 9), (Preferences.GetInt(""), Preferences.GetFloat("volume"), Preferences.GetString("name"), Preferences.GetInt("gone", 9)));
        // A float asked for as an int gives 0. A key set to null still exists, unlike a deleted
        // one.
        Assert.Equal((0, false, true), (Preferences.GetInt("volume"), Preferences.HasKey("gone"), Preferences.HasKey("nick")));
    }

    /// <summary>
    /// A bare 1.5, a nested list and null are dropped, while the values around them stay. The
    /// second text breaks off inside a key, and what stands before that is still read.
    /// </summary>
    [Theory]
    [InlineData("""{ "before": 1, "bad": 1.5, "list": [[2]], "none": null, "volume": ["0.5"], "name": "A" }""", true)]
    [InlineData("""{ "before": 1, "volume": ["0.5"], "name": "A", "la""", false)]
    public void One_wrong_value_costs_no_other(string content, bool isWhole)
    {
        FrameLoop.Reset();

        // What a former test has begun to write would take the file's place.
        Preferences.Save();
        // Removed first, so that the last check speaks of this run alone.
        File.Delete(s_file + ".broken");
        File.WriteAllText(s_file, content);
        Preferences.Reload();
        FrameLoop.RunFrame(0.02);
        // Writing and reading once more shows that the rescued values also reach the new file.
        Preferences.Save();
        Preferences.Reload();
        Assert.Equal((1, 0.5f, "A"), (Preferences.GetInt("before"), Preferences.GetFloat("volume"), Preferences.GetString("name")));
        Assert.False(Preferences.HasKey("bad") || Preferences.HasKey("list") || Preferences.HasKey("none"));
        // Only a text that cannot be read to its end is set aside as a broken file.
        Assert.Equal(isWhole, !File.Exists(s_file + ".broken"));
    }

    [Fact]
    public void A_full_disk_is_told_once_and_what_could_not_be_saved_is_saved_later()
    {
        FrameLoop.Reset();
        Preferences.SetInt("kept", 1);
        Preferences.Save();
        string old = File.ReadAllText(s_file);

        // A folder in its place keeps the new file from being written.
        DirectoryInfo blockade = Directory.CreateDirectory(s_file + ".new");
        List<string> errors = [];
        void Hear(LogLevel level, string text, string? stack) => errors.Add(text);
        Log.Written += Hear;
        try
        {
            for (int i = 2; i < 5; i++)
            {
                // A new value each time gives each Save something to write, so three writes fail
                // and one error is heard.
                Preferences.SetInt("kept", i);
                Preferences.Save();
            }
        }
        finally
        {
            Log.Written -= Hear;
            // The way must be free again for the Save below and for other tests that use this
            // file.
            blockade.Delete();
        }

        Assert.Single(errors);
        Assert.Equal(old, File.ReadAllText(s_file));
        Assert.Equal(4, Preferences.GetInt("kept"));
        // Nothing was set since the failed saves, so they must have left the store marked as
        // unsaved.
        Preferences.Save();
        Preferences.Reload();
        Assert.Equal(4, Preferences.GetInt("kept"));
    }

    [Fact]
    public void A_folder_that_cannot_be_written_lends_its_content_to_the_session()
    {
        DirectoryInfo folder = Directory.CreateTempSubdirectory("vantorra-locked");
        File.WriteAllText(Path.Combine(folder.FullName, "preferences.json"), "{ \"a\": 1 }");
        // A directory with the name of the file that Open writes as a trial makes that trial fail,
        // as in a locked folder. The name contains the thread's number, so it fits only a trial on
        // this thread.
        Directory.CreateDirectory(Path.Combine(folder.FullName, $".probe-{Environment.ProcessId}-{Environment.CurrentManagedThreadId}"));
        string copy = DataFolder.Open(folder.FullName);
        Assert.NotEqual(folder.FullName, copy);
        Assert.Equal("{ \"a\": 1 }", File.ReadAllText(Path.Combine(copy, "preferences.json")));
        Directory.Delete(copy, recursive: true);
        folder.Delete(recursive: true);

        string below = Path.Combine(DataFolder.Path, "a file");
        // No folder can be made below a file, so here there is neither a place nor any content to
        // copy.
        File.WriteAllText(below, "");
        copy = DataFolder.Open(Path.Combine(below, "folder"));
        Assert.Empty(Directory.GetFileSystemEntries(copy));
        Directory.Delete(copy);
    }
}
