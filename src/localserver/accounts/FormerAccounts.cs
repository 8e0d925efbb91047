using System.Security.Cryptography;
using Tovan.Engine;

namespace Tovan.LocalServer;

/// <summary>Brings over what former versions have kept in the data folder of a game: players, their pictures, and updates of the content.</summary>
public static class FormerAccounts
{
    private const string AccountFile = "accounts.json";
    private const string Pictures = "pictures";
    private const string Updates = "updates";

    /// <summary>Where the old files stay.</summary>
    private const string Aside = "moved to the servers";

    public static bool AreIn(string folder) => FilesIn(folder).Length > 0;

    /// <summary>Former versions have put them aside where everybody could read them.</summary>
    public static void HideOld(string folder)
    {
        foreach (string aside in Directory.EnumerateDirectories(folder, Aside + "*"))
        {
            PrivateStorage.Restrict(aside);
        }
    }

    /// <summary>Gives each player's number here by his old one; none when nothing was taken.</summary>
    internal static Dictionary<int, int>? Take(World world, string folder)
    {
        string[] files = FilesIn(folder);
        string home = Path.GetDirectoryName(Path.GetFullPath(world.Options.AccountFile))!;
        if (files.Length == 0 || Path.GetFullPath(folder) == home)
        {
            return null;
        }

        try
        {
            string mark = MarkOf(files);
            Dictionary<int, int> numbers = world.Accounts.Take(Accounts.Read(Path.Combine(folder, AccountFile)).Accounts, mark);
            Copy(Path.Combine(folder, Pictures), Path.Combine(home, Pictures), file => Newcomers.RenumberPicture(file, numbers));
            Copy(Path.Combine(folder, Updates), world.Options.UpdatesFolder, static file => file);
            PutAside(folder);
            world.Pictures.RefreshAddresses();
            Log.Info($"{numbers.Count} players were taken over from {folder}.");
            return numbers;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            // Mostly a former version that still runs there. The next start tries again.
            Log.Warning($"The players in {folder} stay there for now: {error.Message}");
            return null;
        }
    }

    /// <summary>Another user's would bring his players, and his updates.</summary>
    private static string[] FilesIn(string folder) =>
        Directory.Exists(folder) && !PrivateStorage.IsOfAnother(folder) ? [.. Directory.EnumerateFiles(folder, AccountFile).Concat(Directory.EnumerateFiles(folder, AccountFile + ".changes-*")).Order(StringComparer.Ordinal)] : [];

    /// <summary>Servers that use the files hold on to them, so this fails then.</summary>
    private static string MarkOf(string[] files)
    {
        using IncrementalHash hash = IncrementalHash.CreateHash(HashAlgorithmName.SHA256);
        foreach (string file in files)
        {
            using FileStream content = new(file, FileMode.Open, FileAccess.ReadWrite, FileShare.None);
            byte[] bytes = new byte[content.Length];
            content.ReadExactly(bytes);
            hash.AppendData(bytes);
        }

        return Convert.ToHexString(hash.GetHashAndReset());
    }

    /// <summary>What is there already is newer.</summary>
    private static void Copy(string from, string to, Func<string, string> rename)
    {
        if (!Directory.Exists(from))
        {
            return;
        }

        foreach (string file in Directory.EnumerateFiles(from, "*", SearchOption.AllDirectories))
        {
            string copy = Path.Combine(to, rename(Path.GetRelativePath(from, file)));
            if (!File.Exists(copy))
            {
                PrivateStorage.CreateFolder(Path.GetDirectoryName(copy)!);
                File.Copy(file, copy);
            }
        }
    }

    private static void PutAside(string folder)
    {
        string aside = Path.Combine(folder, Aside);
        for (int number = 2; Directory.Exists(aside); number++)
        {
            aside = Path.Combine(folder, $"{Aside} {number}");
        }

        PrivateStorage.CreateFolder(aside);
        foreach (string file in FilesIn(folder))
        {
            File.Move(file, Path.Combine(aside, Path.GetFileName(file)));
        }

        foreach (string name in (string[])[Pictures, Updates])
        {
            if (Directory.Exists(Path.Combine(folder, name)))
            {
                Directory.Move(Path.Combine(folder, name), Path.Combine(aside, name));
            }
        }
    }
}
