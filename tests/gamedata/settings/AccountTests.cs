/*
 * Checks how AccountManager keeps the player's and the device's number through restarts. The
 * numbers live outside the manager, in the static Preferences and in guest.txt, so a new
 * AccountManager after a reload plays the restart. The tests clear or fill these stores first,
 * then ask for the identifier, which reads them and may write them anew.
 */
using Tovan.Account;
using Tovan.Engine;

namespace Tovan.Vantorra.Config.Tests;

public sealed class AccountTests : FreshWorld
{
    [Fact]
    public void The_last_player_and_the_device_are_known_after_a_restart()
    {
        Preferences.DeleteAll();
        AccountManager account = new();
        // Number 0 is no player: it leaves UidStr null and stores no key.
        account.SetUid(0);
        Assert.Null(account.UidStr);
        Assert.False(Preferences.HasKey("LoginTmpUid"));

        account.SetUid(123);
        string device = account.GetDeviceUniqueIdentifier();
        Assert.Equal("123", account.UidStr);

        Preferences.Save();
        Preferences.Reload();
        Assert.Equal(123, Preferences.GetInt("LoginTmpUid"));
        Assert.Equal(device, new AccountManager().GetDeviceUniqueIdentifier());
        Assert.Equal(device, Preferences.GetString("WindowsDeviceID_" + DataFolder.Home));

        // With the preferences emptied, the number has to come back from the guest file.
        File.WriteAllText(Path.Combine(DataFolder.Path, "preferences.json"), "");
        Preferences.Reload();
        Assert.Equal(device, new AccountManager().GetDeviceUniqueIdentifier());

        // A developer wants to be somebody else, without a new start.
        Preferences.DeleteKey(AccountManager.DesktopKey);
        // Both stores must go, since the file alone would bring the old number back. The same
        // manager is asked again, so it may not hold on to its first answer.
        GuestFile.Delete();
        Assert.NotEqual(device, account.GetDeviceUniqueIdentifier());
    }

    /// <summary>His coins, cars and friends hang on the number.</summary>
    [Theory]
    [InlineData(false, true)]
    [InlineData(true, false)]
    public void Whoever_moves_his_folder_stays_who_he_is_and_a_copy_beside_it_is_somebody_else(bool isOriginalThere, bool isSame)
    {
        // A folder that is gone counts as moved, and its number 123 is taken over. If "anna" still
        // stands there, the present folder is the copy and gets another number.
        string original = Path.Combine(DataFolder.Path, isOriginalThere ? "anna" : "gone");
        if (isOriginalThere)
        {
            Directory.CreateDirectory(original);
        }

        Preferences.DeleteAll();
        GuestFile.Write("WindowsDeviceID_" + original, "123");
        string number = new AccountManager().GetDeviceUniqueIdentifier();
        Assert.Equal(isSame, number == "123");
        Assert.Equal(number, new AccountManager().GetDeviceUniqueIdentifier());
        // The old folder's key has given way to DesktopKey, even where the number was kept.
        Assert.Equal([AccountManager.DesktopKey, number], File.ReadAllLines(Path.Combine(DataFolder.Path, "guest.txt")));
    }

    [Fact]
    [System.Runtime.Versioning.UnsupportedOSPlatform("windows")]
    public void A_guests_number_that_a_former_version_left_readable_is_the_players_alone_again()
    {
        Assert.SkipWhen(OperatingSystem.IsWindows(), "There a user's folders are his alone anyway.");
        // Both files must exist before their modes can be set: asking writes guest.txt, and Save
        // writes preferences.json.
        new AccountManager().GetDeviceUniqueIdentifier();
        Preferences.Save();
        string[] files = [.. new[] { "guest.txt", "preferences.json" }.Select(static name => Path.Combine(DataFolder.Path, name))];
        Array.ForEach(files, static file => File.SetUnixFileMode(file, UnixFileMode.UserRead | UnixFileMode.UserWrite | UnixFileMode.GroupRead | UnixFileMode.OtherRead));

        Preferences.Reload();
        new AccountManager().GetDeviceUniqueIdentifier();
        Assert.All(files, static file => Assert.Equal(UnixFileMode.UserRead | UnixFileMode.UserWrite, File.GetUnixFileMode(file)));
    }
}
