using VantorraV2.Http.PeripheralSystem.Global;

namespace Tovan.LocalServer.Tests;

/// <summary>Two players have played on each other's servers, in turn. Now they share one place.</summary>
public sealed class FormerAccountsTests
{
    private static readonly string[] s_devices = ["ann", "ben"];

    [Fact]
    public void Players_keep_all_they_had_in_both_places_and_nothing_twice()
    {
        string annsHome = Host("ann", "ben", 500);
        string bensHome = Host("ben", "ann", 70);
        string copy = Directory.CreateTempSubdirectory().FullName;
        Directory.GetFiles(bensHome).ToList().ForEach(file => File.Copy(file, Path.Combine(copy, Path.GetFileName(file))));
        Directory.CreateDirectory(Path.Combine(annsHome, "updates", "texts"));
        File.WriteAllText(Path.Combine(annsHome, "updates", "texts", "game.txt"), "new");

        string home = Directory.CreateTempSubdirectory().FullName;
        using LocalServers servers = QuickServers.Start(Path.Combine(home, "accounts.json"));
        Dictionary<int, int> first = servers.TakeAccountsFrom(annsHome)!;
        Dictionary<int, int> second = servers.TakeAccountsFrom(bensHome)!;
        Assert.Empty(servers.TakeAccountsFrom(copy)!);

        Assert.All(first, static pair => Assert.Equal(pair.Key, pair.Value));
        Assert.Equal((first.Keys.Max(), first.Keys.Min()), (second[first.Keys.Min()], second[first.Keys.Max()]));
        Assert.Null(servers.TakeAccountsFrom(annsHome));
        Assert.False(File.Exists(Path.Combine(annsHome, "accounts.json")));
        Assert.Single(Directory.GetFiles(annsHome, "accounts.json", SearchOption.AllDirectories));
        Assert.True(File.Exists(Path.Combine(home, "pictures", $"x_{second[first.Keys.Min()]}_me.png")));

        WirePeer[] players = [.. s_devices.Select(device => new WirePeer(servers, device))];
        Assert.All(players, static player => Assert.False(player.SignIn().IsNew));
        foreach (WirePeer player in players)
        {
            Account account = servers.World.Accounts.Get(player.Uid);
            Assert.Equal(GameCatalogue.StartCoins + 570, account.Extra.Coin);
            Assert.Equal(players.Single(other => other != player).Uid, Assert.Single(account.Friends));
            Assert.Equal(2, account.Records.Count);
            Assert.All(account.Records, record => Assert.Equal(player.Uid, Assert.Single(record.Detail).UserInfo.UserBaseInfo.Uid));
            player.Dispose();
        }
    }

    [Fact]
    public void Players_stay_where_they_are_while_older_servers_still_use_them()
    {
        string folder = Directory.CreateTempSubdirectory().FullName;
        using LocalServers older = QuickServers.Start(Path.Combine(folder, "accounts.json"));
        using WirePeer player = new(older, "ann");
        player.SignIn();
        using LocalServers servers = QuickServers.Start();

        Assert.Null(servers.TakeAccountsFrom(folder));

        older.Dispose();
        Assert.Equal(player.Uid, Assert.Single(servers.TakeAccountsFrom(folder)!).Key);
    }

    /// <summary>An evening on the servers of one player, who is the first there. Gives his data folder.</summary>
    private static string Host(string host, string guest, int coins)
    {
        string folder = Directory.CreateTempSubdirectory().FullName;
        using LocalServers servers = QuickServers.Start(Path.Combine(folder, "accounts.json"));
        Account[] accounts = [.. ((string[])[host, guest]).Select(device =>
        {
            using WirePeer player = new(servers, device);
            player.SignIn();
            return servers.World.Accounts.Get(player.Uid);
        })];
        foreach (Account account in accounts)
        {
            account.Extra.Coin += coins;
            account.Friends.Add(accounts.Single(other => other != account).Extra.Uid);
            account.Records.Add(new GameRecordInfo { Detail = { new GameRecordDetailInfo { UserInfo = account.Profile.Clone() } } });
            servers.World.Accounts.Save(account);
        }

        Directory.CreateDirectory(Path.Combine(folder, "pictures"));
        File.WriteAllText(Path.Combine(folder, "pictures", $"x_{accounts[0].Extra.Uid}_me.png"), "");
        return folder;
    }
}
