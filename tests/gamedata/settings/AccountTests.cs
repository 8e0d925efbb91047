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

        File.WriteAllText(Path.Combine(DataFolder.Path, "preferences.json"), "");
        Preferences.Reload();
        Assert.Equal(device, new AccountManager().GetDeviceUniqueIdentifier());
    }
}
