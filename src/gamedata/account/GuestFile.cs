using Tovan.Engine;

namespace Tovan.Account;

/// <summary>The number that a guest's account hangs on, kept a second time: whatever happens to the preferences, he stays who he is.</summary>
public static class GuestFile
{
    private static readonly string s_file = Path.Combine(DataFolder.Path, "guest.txt");

    /// <summary>Empty when there is none, or when the folder was copied from that of another install.</summary>
    /// <param name="folderKey">What keys of installs begin with, before the path of their folder.</param>
    public static string Read(string key, string folderKey)
    {
        PrivateStorage.Restrict(s_file);
        try
        {
            if (!File.Exists(s_file) || File.ReadAllLines(s_file) is not [var owner, var number, ..])
            {
                return "";
            }

            if (owner != key && HasMoved(owner))
            {
                // From here on the number belongs to the new place: a copy of it is somebody else.
                Write(key, number);
                return number;
            }

            return owner == key ? number : "";
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"The guest's number cannot be read: {error.Message}");
            return "";
        }

        // A home under another name, or a backup on a new computer: nobody else is left who could be that player.
        bool HasMoved(string owner) => owner.StartsWith(folderKey, StringComparison.Ordinal) && !Directory.Exists(owner[folderKey.Length..]);
    }

    public static void Write(string key, string number) => SafeFile.TryWrite(s_file, $"{key}\n{number}\n", isOnDisk: true);

    public static void Delete() => SafeFile.Try(static () => File.Delete(s_file));
}
