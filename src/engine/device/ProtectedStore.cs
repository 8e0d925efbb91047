using System.Security.Cryptography;

namespace Tovan.Engine;

/// <summary>Credentials kept apart from the preferences, in a file that only the player's own account may read.</summary>
public static class ProtectedStore
{
    private static readonly string s_folder = Path.Combine(DataFolder.Path, "protected");

    public static string? Read(string key) => File.Exists(FileOf(key)) ? File.ReadAllText(FileOf(key)) : null;

    public static void Write(string key, string value)
    {
        if (OperatingSystem.IsWindows())
        {
            Directory.CreateDirectory(s_folder);
        }
        else
        {
            Directory.CreateDirectory(s_folder, UnixFileMode.UserRead | UnixFileMode.UserWrite | UnixFileMode.UserExecute);
        }

        SafeFile.TryWrite(FileOf(key), value);
    }

    public static void Delete(string key) => File.Delete(FileOf(key));

    /// <summary>Keys may hold anything, file names may not.</summary>
    private static string FileOf(string key) => Path.Combine(s_folder, Convert.ToHexString(SHA256.HashData(System.Text.Encoding.UTF8.GetBytes(key))));
}
