using System.Text.RegularExpressions;
using Tovan.CoreDefines.Consts;
using Tovan.Engine;

namespace Tovan.Vantorra.Entry;

/// <summary>What a game keeps in its own folder by the number of a player, after the players' numbers have changed.</summary>
public static partial class StoredNumbers
{
    /// <summary>Pictures of others, named after them; they are loaded anew.</summary>
    private const string Pictures = "AvatarTmp";

    /// <summary>The rest names players in preferences, in marks of what was read, and in the names of files.</summary>
    private static readonly string[] s_files = ["preferences.json", "ChatFriendMsg.json"];

    /// <param name="numbers">Each player's number by his old one.</param>
    public static void Change(IReadOnlyDictionary<int, int> numbers)
    {
        // Whoever was a guest on the servers of another game last time has that game's numbers in his folder. On his own he was the first.
        if (numbers.All(static pair => pair.Key == pair.Value) || Preferences.GetInt(LocalSaveConst.TmpUidKey) != numbers.Keys.Min())
        {
            return;
        }

        string Renumber(string text) => Number().Replace(text, number => numbers.TryGetValue(int.Parse(number.Value), out int now) ? $"{now}" : number.Value);
        SafeFile.Try(() =>
        {
            Preferences.Save();
            foreach (string file in s_files.Select(static name => Path.Combine(DataFolder.Path, name)).Where(File.Exists))
            {
                SafeFile.Write(file, Renumber(File.ReadAllText(file)));
            }

            // By way of other names: two players may have changed theirs for each other's.
            (string From, string To)[] moved = [.. Directory.GetFiles(DataFolder.Path, "WeakGuideGlobalTimes_*").Select(file => (file, Path.Combine(DataFolder.Path, Renumber(Path.GetFileName(file)))))];
            foreach ((string from, _) in moved)
            {
                File.Move(from, from + ".moved", overwrite: true);
            }

            foreach ((string from, string to) in moved)
            {
                File.Move(from + ".moved", to, overwrite: true);
            }

            if (Directory.Exists(Path.Combine(DataFolder.Path, Pictures)))
            {
                Directory.Delete(Path.Combine(DataFolder.Path, Pictures), recursive: true);
            }
        });
        Preferences.Reload();
    }

    /// <summary>Players' numbers have eight digits; longer ones are times.</summary>
    [GeneratedRegex(@"(?<!\d)\d{8}(?!\d)")]
    private static partial Regex Number();
}
